import { useFeatureFlags } from '../../data/launcher/launcherStatus.ts';
import { RoomBrowserDialog } from './RoomBrowserDialog.tsx';
import { useRoomDialogs } from './roomDialogs.ts';
import { RoomEditorDialog } from './RoomEditorDialog.tsx';
import { RoomVisitDialog } from './RoomVisitDialog.tsx';

export function RoomDialogs() {
  const { rooms } = useFeatureFlags();
  const { isEditing, isBrowsing, visited } = useRoomDialogs();
  if (!rooms) return null;
  return (
    <>
      {isEditing && <RoomEditorDialog />}
      {isBrowsing && <RoomBrowserDialog />}
      {visited !== null && <RoomVisitDialog key={visited} handle={visited} />}
    </>
  );
}
