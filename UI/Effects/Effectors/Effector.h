#pragma once

#include "Engine/Base/Curve.h"
#include "Engine/Objects/SceneObject.h"

#include <memory>

namespace Halvern::Effects {

class Effector;

// The authored settings of one effector.
struct EffectorData {
    float spanStart = 0; // The part of a behaviour, 0 to 1, during which it moves.
    float spanEnd = 1;
    bool overrideAnimationCurve = false; // Its own curve counts in place of the effect's.
    Engine::Curve animationCurve = Engine::Curve::EaseInOut(0, 0, 1, 1);

    EffectorData() = default;
    EffectorData(const EffectorData&) = default;
    EffectorData& operator=(const EffectorData&) = default;
    virtual ~EffectorData() = default;

    virtual std::shared_ptr<EffectorData> Copy() const = 0;
    // It works on a copy of these settings.
    virtual std::unique_ptr<Effector> CreateEffector(Engine::SceneObject& object) const = 0;
};

struct EffectorStep {
    float t = 0; // After the curve, which may overshoot.
    bool isReversed = false;
    bool isTransition = false;

    // How far from the first value to the second.
    float Share() const { return isReversed ? 1 - t : t; }
};

// Changes one thing about an object as an effect goes on. Belongs to the effect.
class Effector {
public:
    virtual ~Effector() = default;

    // The progress is that of the behaviour. Does nothing once the object is gone.
    void Process(const Engine::Curve& defaultCurve, float progress, EffectorStep step);
    // To its state before the first play.
    virtual void Reset() = 0;
    // For those that do something once in a play: whether that is still to come.
    virtual void SetArmed(bool) { }

protected:
    virtual const EffectorData& Settings() const = 0;
    virtual void Apply(EffectorStep step) = 0;

    Engine::Ref<Engine::SceneObject> object;
};

// Ties settings to their effector: `struct XData : EffectorDataFor<XData, X>` and `class X : EffectorWith<XData>`.
template<class Data, class Made>
struct EffectorDataFor : EffectorData {
    std::shared_ptr<EffectorData> Copy() const final { return std::make_shared<Data>(static_cast<const Data&>(*this)); }
    std::unique_ptr<Effector> CreateEffector(Engine::SceneObject& object) const final
    {
        return std::make_unique<Made>(static_cast<const Data&>(*this), object);
    }
};

template<class Data, class Base = Effector>
class EffectorWith : public Base {
public:
    Data data;

    EffectorWith(const Data& settings, Engine::SceneObject& target)
        : data(settings)
    {
        this->object = target;
    }

private:
    const EffectorData& Settings() const final { return data; }
};

} // namespace Halvern::Effects
