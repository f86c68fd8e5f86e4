import { chatAccount, conversation, listed } from '@sandbox/company/chat/conversations';
import type { World } from '@sandbox/company/world';
import type { Tour } from '@/tour/row';
import type { chatScreens } from './screens';

const salesTeam = (world: World) => conversation(world, 504)!;
const ownMessage = (world: World) => salesTeam(world).messages.at(-1)!;
const entry = (world: World, key: number) => listed(world, conversation(world, key)!, 7003);
/** A class whose admin the employee is. */
const englishClass = (world: World) => ({ data: entry(world, 503) });

export const chatTour: Tour<typeof chatScreens> = {
  AddGroupPage: {},
  ChangeGroupNamePage: { params: englishClass },
  ChatAddmemberQrPage: { params: englishClass },
  ChatPage: { params: (world) => ({ data: entry(world, 504) }) },
  ChatProfilePopoverPage: {
    how: 'menu',
    params: (world) => ({ data: chatAccount(world, 7004), showInstructor: true, canRemove: true }),
  },
  ContactPage: {},
  EditTextPage: { params: (world) => ({ sys: ownMessage(world), editingmsg: ownMessage(world).t2 }) },
  EmoBtnPage: { how: 'menu' },
  GroupInstructorPage: { params: (world) => ({ data: chatAccount(world, 7001), channelkey: 503, adminKey: '7003' }) },
  GroupProfilePopoverPage: {
    how: 'menu',
    params: ({ company }) => {
      const { userName, phone: t1, t2: t8, position, department } = company.person(1002)!;
      return { data: { userName, t1, t8, phonedata: { position, department } } };
    },
  },
  MessageLikePersonPage: { params: (world) => ({ data: ownMessage(world), channelKey: salesTeam(world).key }) },
  MessagePage: {},
  MessagePopoverPage: { how: 'menu', params: () => ({ data: 0, admin: true, status: 'class' }) },
  PopoverContactAddPage: { how: 'dialog' },
  PopoverCreateGroupPage: { how: 'dialog' },
  PopoverForGroupPage: { how: 'menu', params: () => ({ showTrack: true }) },
  PopoverForPhoneContactPage: { how: 'menu', params: (world) => ({ data: chatAccount(world, 7004) }) },
  PopoverMsgPage: { how: 'menu', params: (world) => ({ data: ownMessage(world), status1: 'self' }) },
  SeenByPage: {
    params: ({ company }) => ({
      data: company.people.slice(0, 3).map(({ userName, t2 }) => ({ username: userName, image: t2 })),
    }),
  },
  SelectParticipantPage: { params: (world) => ({ ...englishClass(world), group: 'old' }) },
  SupertabsPage: {},
  TransferGroupAdminPage: { params: englishClass },
  ViewGroupPage: { params: englishClass },
  ViewPhotoMessagePage: {
    params: ({ files }) => ({ image: files.address('employee/zawmin.svg'), photo: 'zawmin.svg' }),
  },
};
