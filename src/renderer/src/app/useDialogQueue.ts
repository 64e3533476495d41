import { useEffect, useId } from 'react';
import { createStore, useStore } from '../data/createStore.ts';
import { openDialogCount } from '../ui/useDialogKeys.ts';

interface DialogQueue {
  /** The dialogs that want to open, in the order in which they have asked. */
  waiting: readonly { id: string; isPostponed: boolean }[];
  /** The dialog that may be shown now. */
  openId: string | null;
}

const queue = createStore<DialogQueue>({ waiting: [], openId: null });

function openNextDialog() {
  const { waiting, openId } = queue.get();
  const nextDialog = waiting.find(({ isPostponed }) => !isPostponed);
  if (nextDialog && openId === null && openDialogCount.get() === 0) queue.change({ openId: nextDialog.id });
}
openDialogCount.subscribe(openNextDialog);

/**
 * For dialogs that open by themselves. Returns whether this dialog may be shown now. It waits for:
 * - dialogs that the streamer has opened,
 * - other dialogs in the queue,
 * - `isPostponed` to become false.
 * Once `hasContent` is false, the next dialog in the queue opens.
 */
export function useDialogQueue(hasContent: boolean, isPostponed = false): boolean {
  const id = useId();
  useEffect(() => {
    if (!hasContent) return;
    queue.change({ waiting: [...queue.get().waiting, { id, isPostponed: true }] });
    return () => {
      const { waiting, openId } = queue.get();
      queue.set({
        waiting: waiting.filter((dialog) => dialog.id !== id),
        openId: openId === id ? null : openId,
      });
      openNextDialog();
    };
  }, [hasContent, id]);
  useEffect(() => {
    const waiting = queue.get().waiting.map((dialog) => (dialog.id === id ? { id, isPostponed } : dialog));
    queue.change({ waiting });
    openNextDialog();
  }, [hasContent, isPostponed, id]);
  return useStore(queue, ({ openId }) => openId === id);
}
