import { useFeatureFlags } from '../../data/launcher/launcherStatus.ts';
import { RoomBrowserDialog } from './RoomBrowserDialog.tsx';
import { useRoomDialogs } from './roomDialogs.ts';
import { RoomEditorDialog } from './RoomEditorDialog.tsx';
import { RoomVisitDialog } from './RoomVisitDialog.tsx';

/**
 * Shows the room dialogs that are open: the editor, the list of rooms, and the room that the streamer visits.
 */
export function RoomDialogs() {
  const { rooms } = useFeatureFlags();
  const { isEditing, isBrowsing, visitedHandle } = useRoomDialogs();
  if (!rooms) return null;
  return (
    <>
      {isEditing && <RoomEditorDialog />}
      {isBrowsing && <RoomBrowserDialog />}
      {visitedHandle !== null && <RoomVisitDialog key={visitedHandle} handle={visitedHandle} />}
    </>
  );
}
