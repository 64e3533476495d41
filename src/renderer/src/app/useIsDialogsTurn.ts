import { useEffect, useId } from 'react';
import { createStore, useStore } from '../data/createStore.ts';
import { getInputIdleMs, MIN_INPUT_IDLE_MS } from '../ui/inputActivity.ts';
import { isStreamerTyping } from '../ui/typing.ts';
import { openDialogCount } from '../ui/useDialogKeysAndFocus.ts';

interface DialogQueue {
  /** The dialogs that want to open, in the order in which they have joined the queue. */
  waitingDialogs: readonly { id: string; isHeldBack: boolean }[];
  /** The dialog that may be shown now. */
  openDialogId: string | null;
}

const queue = createStore<DialogQueue>({ waitingDialogs: [], openDialogId: null });

let retryTimer: ReturnType<typeof setTimeout> | undefined;

function openNextDialog() {
  clearTimeout(retryTimer);
  const { waitingDialogs, openDialogId } = queue.get();
  const nextDialog = waitingDialogs.find(({ isHeldBack }) => !isHeldBack);
  if (!nextDialog || openDialogId !== null || openDialogCount.get() > 0) return;
  if (isStreamerTyping() || getInputIdleMs() < MIN_INPUT_IDLE_MS)
    retryTimer = setTimeout(openNextDialog, MIN_INPUT_IDLE_MS);
  else queue.change({ openDialogId: nextDialog.id });
}
openDialogCount.subscribe(openNextDialog);

/**
 * For dialogs that open by themselves. Adds the dialog to the queue while `wantsToOpen` is true. Returns
 * whether the dialog may be shown now. It waits for:
 * - the streamer to finish typing, scrolling or dragging,
 * - dialogs that the streamer has opened,
 * - dialogs before it in the queue,
 * - `isHeldBack` to become false.
 * Once `wantsToOpen` is false, the next dialog in the queue opens.
 */
export function useIsDialogsTurn(wantsToOpen: boolean, isHeldBack = false): boolean {
  const dialogId = useId();
  useEffect(() => {
    if (!wantsToOpen) return;
    // The next effect sets the real value of `isHeldBack` and then opens the next dialog.
    queue.change({ waitingDialogs: [...queue.get().waitingDialogs, { id: dialogId, isHeldBack: true }] });
    return () => {
      const { waitingDialogs, openDialogId } = queue.get();
      queue.set({
        waitingDialogs: waitingDialogs.filter((dialog) => dialog.id !== dialogId),
        openDialogId: openDialogId === dialogId ? null : openDialogId,
      });
      openNextDialog();
    };
  }, [wantsToOpen, dialogId]);
  useEffect(() => {
    const waitingDialogs = queue
      .get()
      .waitingDialogs.map((dialog) => (dialog.id === dialogId ? { id: dialogId, isHeldBack } : dialog));
    queue.change({ waitingDialogs });
    openNextDialog();
  }, [wantsToOpen, isHeldBack, dialogId]);
  return useStore(queue, ({ openDialogId }) => openDialogId === dialogId);
}
