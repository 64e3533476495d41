import { clearOnAccountChange } from '../../data/account/clearOnAccountChange.ts';
import { createStore, useStore } from '../../data/createStore.ts';

interface RoomDialogsState {
  isEditing: boolean;
  isBrowsing: boolean;
  /** The TikTok name of the streamer whose room is open. Null if none is. */
  visitedHandle: string | null;
}

const CLOSED: RoomDialogsState = { isEditing: false, isBrowsing: false, visitedHandle: null };

const dialogs = createStore(CLOSED);
clearOnAccountChange(() => dialogs.set(CLOSED));

export const useRoomDialogs = () => useStore(dialogs);

export const openRoomEditor = () => dialogs.change({ isEditing: true });
export const closeRoomEditor = () => dialogs.change({ isEditing: false });
/** Opens the list of other streamers' rooms. */
export const openRoomBrowser = () => dialogs.change({ isBrowsing: true });
export const closeRoomBrowser = () => dialogs.change({ isBrowsing: false });
/** Opens another streamer's room, on top of any other dialog. */
export const visitRoom = (handle: string) => dialogs.change({ visitedHandle: handle });
export const closeVisitedRoom = () => dialogs.change({ visitedHandle: null });
