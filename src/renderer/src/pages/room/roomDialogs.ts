import { clearOnAccountChange } from '../../data/account/clearOnAccountChange.ts';
import { createStore, useStore } from '../../data/createStore.ts';

interface RoomDialogsState {
  isEditing: boolean;
  isBrowsing: boolean;
  /** By the owner's TikTok name. */
  visited: string | null;
}

const CLOSED: RoomDialogsState = { isEditing: false, isBrowsing: false, visited: null };

const dialogs = createStore(CLOSED);
clearOnAccountChange(() => dialogs.set(CLOSED));

export const useRoomDialogs = () => useStore(dialogs);

export const openRoomEditor = () => dialogs.change({ isEditing: true });
export const closeRoomEditor = () => dialogs.change({ isEditing: false });
/** Leads to other streamers' rooms. */
export const browseRooms = () => dialogs.change({ isBrowsing: true });
export const closeRoomBrowser = () => dialogs.change({ isBrowsing: false });
/** Opens a streamer's room, over whatever is open. */
export const visitRoom = (handle: string) => dialogs.change({ visited: handle });
export const leaveRoom = () => dialogs.change({ visited: null });
