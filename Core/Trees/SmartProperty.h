#pragma once

#include "Core/Logging/Format.h"
#include "Core/Text/TimeText.h"
#include "Engine/Base/Event.h"
#include "Engine/Types/Types.h"

#include <cmath>
#include <concepts>
#include <memory>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace Halvern {

// Something that tells its new content whenever it changes.
template<class T>
struct IContentUpdateNotifier {
    virtual ~IContentUpdateNotifier() = default;
    virtual Engine::Event<const T&>& ValueChanged() = 0;
};

// An observable value whose type the caller does not know.
class ISmartProperty {
public:
    virtual ~ISmartProperty() = default;

    virtual const Engine::Type& ValueType() const = 0;
    // Points to a value of that type.
    virtual const void* ContentObject() const = 0;
    // Throws std::bad_cast when the other one holds another type.
    virtual void SetValueFrom(const ISmartProperty& other) = 0;
    virtual std::string ToString() const = 0;

    // Told last, after those who know the type.
    virtual Engine::Event<ISmartProperty&>& SmartPropertyValueChanged() = 0;
};

// An observable value. Setting an equal one does nothing; two floats that are not a number count as equal.
template<class T>
class SmartProperty : public ISmartProperty, public IContentUpdateNotifier<T> {
public:
    SmartProperty() = default;
    explicit SmartProperty(T value)
        : storedValue(std::move(value))
    {
    }
    SmartProperty(const SmartProperty&) = delete;
    SmartProperty& operator=(const SmartProperty&) = delete;

    const T& Value() const { return storedValue; }
    operator const T&() const { return storedValue; }
    void SetValue(T value)
    {
        T previous = storedValue;
        if (Update(std::move(value)))
            SendUpdateEvent(previous);
    }

    // For those who change many values first and tell of them afterwards: stores a different value silently and returns
    // true, then SendUpdateEvent tells of it.
    bool Update(T value)
    {
        if (IsEqual(storedValue, value))
            return false;
        storedValue = std::move(value);
        return true;
    }
    void SendUpdateEvent(const T& previous)
    {
        ValueChange();
        if (!events)
            return;
        // Copies: a handler may set the value again.
        events->valueChanged.Raise(T(storedValue));
        events->valueChangedFrom.Raise(T(storedValue), previous);
        events->smartPropertyValueChanged.Raise(*this);
    }

    Engine::Event<const T&>& ValueChanged() override { return Events().valueChanged; }
    // The current value, then the previous one.
    Engine::Event<const T&, const T&>& ValueChangedFrom() { return Events().valueChangedFrom; }
    Engine::Event<ISmartProperty&>& SmartPropertyValueChanged() override { return Events().smartPropertyValueChanged; }

    const Engine::Type& ValueType() const override { return Engine::TypeOf<T>(); }
    const void* ContentObject() const override { return &storedValue; }
    void SetValueFrom(const ISmartProperty& other) override
    {
        if (&other.ValueType() != &ValueType())
            throw std::bad_cast();
        SetValue(*static_cast<const T*>(other.ContentObject()));
    }
    std::string ToString() const override
    {
        if constexpr (requires { Halvern::ToText(storedValue); })
            return Halvern::ToText(storedValue);
        else if constexpr (fmt::is_formattable<std::remove_cvref_t<decltype(Shown(storedValue))>>::value)
            return fmt::to_string(Shown(storedValue));
        else if constexpr (requires { !storedValue; })
            return storedValue ? ValueType().FullName() : "null";
        else
            return ValueType().FullName();
    }

    // Once for each kind of value that is saved or created by name.
    static void Describe(Engine::Types& types)
    {
        types.AddGeneric<SmartProperty>("Halvern.SmartProperty`1", {&Engine::TypeOf<T>()})
            .template Base<ISmartProperty>()
            .Field("storedValue", &SmartProperty::storedValue);
    }

protected:
    // Before anyone is told of a change.
    virtual void ValueChange() { }

private:
    // Made at the first request: a configuration holds many thousand properties, and few are listened to.
    struct AllEvents {
        Engine::Event<const T&> valueChanged;
        Engine::Event<const T&, const T&> valueChangedFrom;
        Engine::Event<ISmartProperty&> smartPropertyValueChanged;
    };
    AllEvents& Events()
    {
        if (!events)
            events = std::make_unique<AllEvents>();
        return *events;
    }

    static bool IsEqual(const T& a, const T& b)
    {
        if constexpr (std::floating_point<T>)
            return a == b || (std::isnan(a) && std::isnan(b));
        else
            return a == b;
    }

    T storedValue{};
    std::unique_ptr<AllEvents> events;
};

// Made once, in PropertyTree.cpp: every configuration consists of them.
extern template class SmartProperty<std::string>;

} // namespace Halvern
