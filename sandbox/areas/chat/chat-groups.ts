/*
 * Starts, changes and ends chat groups for their members. Most operations are built by `change`,
 * which finds the group among the caller's own conversations and hands it to a small function that
 * alters it in place. `byAdmin` wraps the same path with a check that the caller is the group's
 * admin. What the small function returns is laid over a successful answer, so returning nothing
 * means success and returning a refusal replaces it.
 */
import {
  chatKey,
  type Conversation,
  conversations,
  conversationsOf,
  startConversation,
} from '../../company/chat/conversations.ts';
import { places } from '../../company/places.ts';
import type { Answer, Answers, Body, World } from '../../company/world.ts';

/**
 * The same words go into both message fields of the answer.
 */
const refusal = (words: string) => ({ state: false, msgDesc: words, msgCode: words });
const adminOnly = refusal('Only the admin of the group may do this.');

/** Changes a group for one of its members, and answers a refusal or more to say. */
type Change = (group: Conversation, fields: Body, member: number) => object | void;

/** How groups come about, change and end. */
export function chatGroups(world: World): Answers {
  /** An operation on the group whose key stands in the named field of its body or its address. */
  const change =
    (key: string, make: Change): Answer =>
    (body, { query, person }) => {
      // Fields in the body win over those of the same name in the address.
      const fields: Body = { ...Object.fromEntries(query), ...body };
      const member = person ? chatKey(person) : 0;
      // Only the caller's own conversations are searched, so somebody outside the group gets the
      // same refusal as for a key that does not exist.
      const group = conversationsOf(world, member).find((one) => one.key === Number(fields[key]));
      // The order matters: `state: true` comes first, so that the state of false in a refusal can
      // overwrite it.
      return group ? { state: true, ...make(group, fields, member) } : refusal('You are not in this group any more.');
    };
  // Membership is tested first by `change`, so adminOnly is reached only by members who are not
  // the admin.
  const byAdmin = (key: string, make: Change) =>
    change(key, (group, fields, member) => (group.admin === member ? make(group, fields, member) : adminOnly));

  const addMembers = change('t17', (group, { chatData }) => {
    // The Set keeps a key once: members 1 and 2 with 2 and 3 added give 1, 2 and 3.
    group.members = [...new Set([...group.members, ...keysIn(chatData)])];
  });

  return {
    'chat/serviceChat/groupChat': (body, request) => {
      // A t17 names an existing group to extend; without one a new group is started. The request
      // is handed on because `change` takes the query and the person from it.
      if (body['t17']) return addMembers(body, request);
      startConversation(world, {
        name: String(body['t2']).trim(),
        members: keysIn(body['chatData']),
        admin: Number(body['t19']),
      });
      return { state: true };
    },
    'chat/serviceChat/deleteGroup': change('sysKey', (group, { registerKey }, member) => {
      const leaving = Number(registerKey);
      // Members may take themselves out; taking out somebody else is left to the admin.
      if (leaving !== member && group.admin !== member) return adminOnly;
      // Members, instructors and unread counts each hold the key, so it has to go from all three.
      group.members = without(group.members, leaving);
      group.instructors = without(group.instructors, leaving);
      group.unread.delete(leaving);
      return {};
    }),
    'chat/serviceChat/deleteGroupForAdmin': byAdmin('sysKey', (group) => {
      // indexOf compares by identity, so the group must be the very object held in the world's
      // list.
      conversations(world).splice(conversations(world).indexOf(group), 1);
      return { msgDesc: 'The group is deleted.' };
    }),
    'chat/serviceChat/insertInstructor': byAdmin('n1', (group, { n2 }) => {
      // Removing the key first keeps an instructor from being listed twice; one named again moves
      // to the end.
      group.instructors = [...without(group.instructors, Number(n2)), Number(n2)];
    }),
    'chat/serviceChat/deleteInstructor': byAdmin('n1', (group, { n2 }) => {
      group.instructors = without(group.instructors, Number(n2));
    }),
    'chat/serviceChat/transferAdmin': byAdmin('n3', (group, { n2 }) => {
      // This takes effect at once: the next byAdmin operation is measured against the new admin.
      group.admin = Number(n2);
    }),
    'chat/serviceChat/changeChannelName': change('channelKey', (group, { groupName }) => {
      group.name = String(groupName);
    }),
    'chat/serviceChat/updateClassOrOthers': change('chsk', (group, { gtype }) => {
      // Only a value that converts to 1 sets the flag; others clear it.
      group.isClass = Number(gtype) === 1;
    }),
    'chat/serviceChat/updateClassGroupState': change('chsk', (group, { state }) => {
      group.isInactive = Number(state) === 1;
    }),
    'serviceAttendance/saveGroupNRef': change('n1', (group, { t3, n6, n7, n9 }) => {
      const key = Number(n9);
      // The allowance comes from the registered place, otherwise from the group's previous place,
      // otherwise it is 0. It is read before group.place is replaced, as the old value would be
      // gone afterwards.
      const allowance = places(world).find(({ syskey }) => syskey === key)?.n4 ?? group.place?.allowance ?? 0;
      group.place = { key, name: String(t3), latitude: Number(n6), longitude: Number(n7), allowance };
      return { keyResult: group.key + 100, msgDesc: 'Saved successfully.' };
    }),
  };
}

function keysIn(chatData: unknown): number[] {
  // Keys may come as text and are made numbers, since membership is compared strictly.
  return (chatData as { syskey: unknown }[]).map(({ syskey }) => Number(syskey));
}

function without(keys: number[], key: number): number[] {
  // Returns a new array and leaves the given one alone; a key that is not in it changes nothing.
  return keys.filter((other) => other !== key);
}
