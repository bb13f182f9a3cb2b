/*
 * Turns the contact manifolds of a physics step into begin, stay and end calls on components.
 * Collect makes the last list the old one, lets Add build a Touch from each manifold that matters,
 * sorts them, and has Compare mark what goes on and gather what ended. Report then tells the ended
 * touches first and the current ones after, so it belongs after Collect. A Touch is stored once,
 * as its first collider sees it; CallContact turns it round for the second.
 */
#include "Engine/Physics/Contacts.h"

#include "Engine/Objects/World.h"
#include "Engine/Physics/Actor.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/RigidBody.h"

#include <algorithm>
#include <utility>

namespace Engine {
namespace {

// Colliders that rest on each other keep a hair's breadth.
constexpr float TouchDistance = 0.01f;

} // namespace

void Contacts::Collect(btDispatcher& dispatcher)
{
    // Must come before Add, which searches the old list to see whether a pair touched already.
    std::swap(before, now);
    now.clear();
    for (int i = 0; i < dispatcher.getNumManifolds(); i++)
        Add(*dispatcher.getManifoldByIndexInternal(i));
    // Compare needs equal pairs side by side and both lists in one order. Being stable, the sort
    // leaves the manifolds of a pair in Bullet's order.
    std::stable_sort(now.begin(), now.end(), IsBefore);
    Compare();
}

void Contacts::Add(const btPersistentManifold& manifold)
{
    if (manifold.getNumContacts() == 0)
        return;
    const btCollisionObject& object = *manifold.getBody0();
    const btCollisionObject& otherObject = *manifold.getBody1();
    // Not checked: both objects of a manifold must carry their Actor as user pointer.
    const auto& actor = *static_cast<const Actor*>(object.getUserPointer());
    const auto& otherActor = *static_cast<const Actor*>(otherObject.getUserPointer());
    const bool isTrigger = !object.hasContactResponse() || !otherObject.hasContactResponse();
    // Saves the work below when neither side listens to this kind of touch.
    if (!((actor.Calls() | otherActor.Calls()) & (isTrigger ? Actor::TriggerCalls : Actor::ContactCalls)))
        return;

    // The first point stands for the whole manifold when the colliders are looked up.
    const btManifoldPoint& any = manifold.getContactPoint(0);
    Collider& collider = actor.FindCollider(object, any.m_partId0, any.m_index0);
    Collider& other = otherActor.FindCollider(otherObject, any.m_partId1, any.m_index1);
    const bool isSwapped = other.id < collider.id;

    Touch touch;
    // The smaller id fills the upper half, so the key does not depend on Bullet's order of the
    // bodies: ids 7 and 3 give 3 << 32 | 7 either way, and the collider with id 3 becomes the
    // first.
    touch.pair = static_cast<std::uint64_t>(std::min(collider.id, other.id)) << 32 | std::max(collider.id, other.id);
    // As long as these counters only grow, an equal sum means that neither has changed between two
    // steps.
    touch.timesEnabled = collider.timesEnabled + other.timesEnabled;
    touch.isTrigger = isTrigger;
    touch.first = isSwapped ? other : collider;
    touch.second = isSwapped ? collider : other;
    touch.isAsleep = !object.isActive() && !otherObject.isActive();

    // Once they touch, they do until they clearly part.
    bool isTouching = std::binary_search(before.begin(), before.end(), touch, IsBefore);
    for (int i = 0; i < manifold.getNumContacts(); i++) {
        const btManifoldPoint& point = manifold.getContactPoint(i);
        // At a gap of 0.015 metres a new pair without an impulse is not touching yet, but one from
        // the last step still is, for as long as its manifold has points. Triggers have to overlap
        // to begin.
        isTouching |= point.getDistance() <= (isTrigger ? 0 : TouchDistance) || point.getAppliedImpulse() > 0;
        if (isTrigger)
            continue;
        // Bullet's normal points from the second body to the first. Flipped for a swapped pair, it
        // points away from the touch's second collider.
        const Vector3 normal = FromBullet(point.m_normalWorldOnB) * (isSwapped ? -1.0f : 1.0f);
        touch.points.push_back({FromBullet(point.getPositionWorldOnB()), normal});
        // Sums what pushes the first collider along the normals; friction is not in it.
        touch.impulse += normal * point.getAppliedImpulse();
    }
    if (!isTouching)
        return;
    if (!isTrigger) {
        // There is a point to read, because a manifold without contacts has returned at the top.
        const Vector3 at = touch.points[0].point;
        touch.relativeVelocity =
            (otherActor.VelocityBefore(at) - actor.VelocityBefore(at)) * (isSwapped ? -1.0f : 1.0f);
    }
    now.push_back(std::move(touch));
}

void Contacts::Compare()
{
    // A pair of compounds or meshes may touch in several places.
    for (std::size_t i = now.size(); i-- > 1;) {
        if (now[i].pair != now[i - 1].pair)
            continue;
        // Going from the back, three touches of a pair fold into the first one, whose relative
        // velocity remains, and erasing skips none.
        now[i - 1].points.insert(now[i - 1].points.end(), now[i].points.begin(), now[i].points.end());
        now[i - 1].impulse += now[i].impulse;
        now.erase(now.begin() + static_cast<std::ptrdiff_t>(i));
    }

    ended.clear();
    auto current = now.begin();
    for (Touch& old : before) {
        // Both lists are sorted alike, so one pass forward finds all matches.
        while (current != now.end() && IsBefore(*current, old))
            ++current;
        const bool isSame = current != now.end() && current->pair == old.pair && current->isTrigger == old.isTrigger
            && current->timesEnabled == old.timesEnabled;
        // A current touch without a match keeps the phase it was built with. If a counter has
        // changed, the pair gets no end either, as HasParted refuses the old touch.
        if (isSame)
            current->phase = Phase::Stay;
        else if (HasParted(old))
            ended.push_back(std::move(old));
    }
}

// Not for a collider that was switched off, changed its kind, or passes through the other one by now.
bool Contacts::HasParted(const Touch& touch)
{
    const Collider* first = touch.first.Get();
    const Collider* second = touch.second.Get();
    return first && second && first->actor && second->actor
        && first->timesEnabled + second->timesEnabled == touch.timesEnabled
        && (first->isTrigger || second->isTrigger) == touch.isTrigger && Actor::DoCollidersMeet(*first, *second);
}

void Contacts::Report()
{
    for (std::size_t i = 0; i < ended.size(); i++) {
        ended[i].phase = Phase::End;
        // An ended contact has no points, which makes its ImpactSpeed 0.
        ended[i].points.clear();
        Tell(ended[i]);
    }
    for (std::size_t i = 0; i < now.size(); i++) {
        // A contact whose two sides sleep is not told that it stays; a trigger is told in every
        // step.
        if (now[i].phase == Phase::Begin || now[i].isTrigger || !now[i].isAsleep)
            Tell(now[i]);
    }
}

void Contacts::Tell(const Touch& touch)
{
    for (const bool isFirst : {true, false}) {
        const Collider* own = isFirst ? touch.first.Get() : touch.second.Get();
        if (!own)
            return;
        // Both objects are taken as Ref before the first Tell, since a component called there may
        // destroy them. The body's object is told too if it is not the collider's own.
        const Ref<SceneObject> object = own->Object();
        const RigidBody* body = own->Body();
        const Ref<SceneObject> bodyObject = body ? &body->Object() : nullptr;
        Tell(touch, isFirst, object);
        if (bodyObject != object)
            Tell(touch, isFirst, bodyObject);
    }
}

void Contacts::Tell(const Touch& touch, bool isFirst, const Ref<SceneObject>& listener)
{
    // Indexed by the phase, so both rows must keep the order of the Phase enum.
    constexpr std::uint32_t contactCalls[] = {Call::ContactBegin, Call::ContactStay, Call::ContactEnd};
    constexpr std::uint32_t triggerCalls[] = {Call::TriggerEnter, Call::TriggerStay, Call::TriggerExit};
    const auto phase = static_cast<std::size_t>(touch.phase);
    const std::uint32_t call = touch.isTrigger ? triggerCalls[phase] : contactCalls[phase];
    // Each call may destroy anything; what it adds hears of later touches only.
    std::size_t left = listener ? listener->Components().size() : 0;
    for (std::size_t i = 0; listener && left > 0 && i < listener->Components().size(); left--) {
        Component& component = *listener->Components()[i];
        // Looked up anew for each component, because the call before may have destroyed a collider
        // or switched off the listener.
        Collider* own = isFirst ? touch.first.Get() : touch.second.Get();
        Collider* other = isFirst ? touch.second.Get() : touch.first.Get();
        if (!own || !other || !listener->IsActiveInTree())
            return;
        if (component.DynamicType().Calls() & call) {
            if (touch.isTrigger)
                CallTrigger(component, touch.phase, *other);
            else
                CallContact(component, touch, isFirst, *own, *other);
        }
        // Compares addresses without touching the component, which may be gone. If the second of
        // three removes itself, the index stays at 1, where the third now stands.
        const bool isStillThere =
            listener && i < listener->Components().size() && listener->Components()[i].get() == &component;
        i += isStillThere;
    }
}

void Contacts::CallTrigger(Component& component, Phase phase, Collider& other)
{
    switch (phase) {
    case Phase::Begin:
        return World::Guard(&component, "OnTriggerEnter", [&] { component.OnTriggerEnter(other); });
    case Phase::Stay:
        return World::Guard(&component, "OnTriggerStay", [&] { component.OnTriggerStay(other); });
    case Phase::End:
        return World::Guard(&component, "OnTriggerExit", [&] { component.OnTriggerExit(other); });
    }
}

void Contacts::CallContact(Component& component, const Touch& touch, bool isFirst, Collider& own, Collider& other)
{
    // The first collider's impulse of (0, 5, 0) is (0, -5, 0) for the second; normals and relative
    // velocity turn likewise.
    const float sign = isFirst ? 1.0f : -1.0f;
    Contact contact;
    contact.own = &own;
    contact.other = &other;
    contact.otherBody = other.Body();
    contact.otherObject = contact.otherBody ? &contact.otherBody->Object() : &other.Object();
    // A copy, so that turning the normals leaves the touch as it is for the next listener.
    contact.points = touch.points;
    for (ContactPoint& point : contact.points)
        point.normal *= sign;
    contact.relativeVelocity = touch.relativeVelocity * sign;
    contact.impulse = touch.impulse * sign;
    switch (touch.phase) {
    case Phase::Begin:
        return World::Guard(&component, "OnContactBegin", [&] { component.OnContactBegin(contact); });
    case Phase::Stay:
        return World::Guard(&component, "OnContactStay", [&] { component.OnContactStay(contact); });
    case Phase::End:
        return World::Guard(&component, "OnContactEnd", [&] { component.OnContactEnd(contact); });
    }
}

} // namespace Engine
