import { conversation, listed } from '@sandbox/company/chat/conversations';
import type { World } from '@sandbox/company/world';
import type { Tour } from '@/tour/row';
import type { chatScreens } from './screens';

const salesTeam = (world: World) => conversation(world, 504)!;
const ownMessage = (world: World) => salesTeam(world).messages.at(-1)!;

export const chatTour: Tour<typeof chatScreens> = {
  ChatPage: { params: (world) => ({ data: listed(world, salesTeam(world), 7003) }) },
  EditTextPage: { params: (world) => ({ sys: ownMessage(world), editingmsg: ownMessage(world).t2 }) },
  EmoBtnPage: { how: 'menu' },
  MessageLikePersonPage: { params: (world) => ({ data: ownMessage(world), channelKey: salesTeam(world).key }) },
  PopoverMsgPage: { how: 'menu', params: (world) => ({ data: ownMessage(world), status1: 'self' }) },
  SeenByPage: {
    params: ({ company }) => ({
      data: company.people.slice(0, 3).map(({ userName, t2 }) => ({ username: userName, image: t2 })),
    }),
  },
  ViewPhotoMessagePage: {
    params: ({ files }) => ({ image: files.address('employee/zawmin.svg'), photo: 'zawmin.svg' }),
  },
};
