#pragma once

#include "Engine/Base/Json.h"
#include "Engine/Types/TypeOf.h"

#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class Scene;
class SceneObject;
class Component;

// Builds object trees from text files. A scene file holds {"objects": [...]}, a template file one object:
//
//     { "name": "Lamp", "tag": "", "layer": "Default", "active": true,
//       "position": [0, 2, 0], "rotation": [0, 90, 0], "scale": 1,
//       "template": "Props/Post",
//       "components": [ { "type": "PointLight", "enabled": true, "range": 8 } ],
//       "children": [ ... ] }
//
// An object on a canvas gives its rectangle as "rect", see LayoutRect.
//
// Everything but the name may be missing. With a template, the object is a copy of it: components of a class that the
// copy has already, and children of a name that it has already, change those; others are added. A child's name may
// be a path ("Hips/Spine/Chest/Head/Hair"), to change or add something far below.
//
// A field that refers to an object or component holds its path from the file's roots ("Square/Fountain", or "." for a
// template's own root), one that begins with "./" starts at the object itself, and "template:Props/Crate" is a
// template. One that refers to an asset holds the asset's path.
//
// What is unknown, broken or doubled is logged with file, line and path, and the rest is built.
class SceneReader {
public:
    // None when the file is missing or no document; that is logged.
    static bool Parse(std::string_view path, JsonValue& document);

    // Into a scene that is not awake yet.
    SceneReader(std::string path, Scene& scene);

    // Builds one of the file's roots after the other. False when all are there.
    bool BuildNext(const JsonValue& document);
    // Points the references; to be called once everything is built.
    void Finish();
    std::size_t BuiltObjects() const { return builtObjects; }

    // By its path below Content/Templates, without extension.
    static SceneObject* ReadTemplate(std::string_view name);

    // Fills a described record from the text of an asset, by the same rules. False when the text is no document; what
    // is wrong is logged with file and line. It may refer to templates, but to no object of a scene. Given a
    // unique_ptr, it makes the kind that the text's "type" names.
    template<class T>
    static bool ReadAsset(const std::string& path, const std::string& content, T& record)
    {
        return ReadAsset(path, content, TypeOf<T>(), &record);
    }
    // The loader of an asset that is nothing but its described fields.
    template<class T>
    static std::unique_ptr<T> ReadNewAsset(const std::string& path, const std::string& content)
    {
        auto asset = std::make_unique<T>();
        return ReadAsset(path, content, *asset) ? std::move(asset) : nullptr;
    }

private:
    static bool ReadAsset(const std::string& path, const std::string& content, const Type& type, void* record);
    static bool Parse(std::string_view path, const std::string& content, JsonValue& document);
    struct PendingReference {
        void* place = nullptr;
        const Type* type = nullptr;
        std::string target;
        SceneObject* object = nullptr; // That holds the reference.
        int line = 0;
    };

    SceneObject* BuildObject(const JsonValue& value, SceneObject* parent);
    void Change(SceneObject& object, const JsonValue& value, bool isNew);
    void ReadComponent(
        SceneObject& object, const JsonValue& value, bool mayExist, std::vector<const Component*>& changed);
    void ReadChildren(SceneObject& object, const JsonValue& value, bool mayExist);
    void ReadValue(const Type& type, void* place, const JsonValue& value, SceneObject& object, const std::string& name);
    void ReadRecord(
        const Type& type, void* place, const JsonValue& value, SceneObject& object, const std::string& name);
    void ReadFields(
        const Type& type, void* place, const JsonValue& value, SceneObject& object, const std::string& name);
    void ReadReference(
        const Type& type, void* place, const JsonValue& value, SceneObject& object, const std::string& name);
    SceneObject* FindTarget(std::string_view path, SceneObject& from) const;
    void Report(int line, const SceneObject* object, const std::string& problem) const;

    std::string path;
    Scene& scene;
    std::vector<SceneObject*> roots;
    std::set<std::string> rootNames;
    std::vector<PendingReference> references;
    std::size_t nextRoot = 0;
    std::size_t builtObjects = 0;
};

} // namespace Engine
