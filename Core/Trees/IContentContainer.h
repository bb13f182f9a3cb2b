#pragma once

namespace Halvern {

// Something that gives and takes its content as a T. One that does so as several types says which is meant:
//
//     float amount = label.IContentContainer<float>::Content();
template<class T>
class IContentContainer {
public:
    virtual ~IContentContainer() = default;

    T Content() const
    {
        T content{};
        ReadContent(content);
        return content;
    }
    virtual void SetContent(T value) = 0;

private:
    virtual void ReadContent(T& content) const = 0;
};

} // namespace Halvern
