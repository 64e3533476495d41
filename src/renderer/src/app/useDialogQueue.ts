import { useEffect, useId } from 'react';
import { createStore, useStore } from '../data/createStore.ts';
import { openDialogCount } from '../ui/useDialogKeysAndFocus.ts';

interface DialogQueue {
  /** The dialogs that want to open, in the order in which they have asked. */
  waitingDialogs: readonly { id: string; mustWait: boolean }[];
  /** The dialog that may be shown now. */
  openDialogId: string | null;
}

const queue = createStore<DialogQueue>({ waitingDialogs: [], openDialogId: null });

function openNextDialog() {
  const { waitingDialogs, openDialogId } = queue.get();
  const nextDialog = waitingDialogs.find(({ mustWait }) => !mustWait);
  if (nextDialog && openDialogId === null && openDialogCount.get() === 0) queue.change({ openDialogId: nextDialog.id });
}
openDialogCount.subscribe(openNextDialog);

/**
 * For dialogs that open by themselves. Returns whether this dialog may be shown now. It waits for:
 * - dialogs that the streamer has opened,
 * - other dialogs in the queue,
 * - `isPostponed` to become false.
 * Once `hasContent` is false, the next dialog in the queue opens.
 */
export function useDialogQueue(wantsToOpen: boolean, mustWait = false): boolean {
  const id = useId();
  useEffect(() => {
    if (!wantsToOpen) return;
    queue.change({ waitingDialogs: [...queue.get().waitingDialogs, { id, mustWait: true }] });
    return () => {
      const { waitingDialogs, openDialogId } = queue.get();
      queue.set({
        waitingDialogs: waitingDialogs.filter((dialog) => dialog.id !== id),
        openDialogId: openDialogId === id ? null : openDialogId,
      });
      openNextDialog();
    };
  }, [wantsToOpen, id]);
  useEffect(() => {
    const waitingDialogs = queue.get().waitingDialogs.map((dialog) => (dialog.id === id ? { id, mustWait } : dialog));
    queue.change({ waitingDialogs });
    openNextDialog();
  }, [wantsToOpen, mustWait, id]);
  return useStore(queue, ({ openDialogId }) => openDialogId === id);
}
