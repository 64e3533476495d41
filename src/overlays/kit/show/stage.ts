import { bool } from '../page/address.ts';
import { isCatchingUp } from '../page/handover.ts';
import { guarded, on } from '../stream/hub.ts';
import { preview } from '../page/identity.ts';

export interface StageOptions {
  /** Lives off screen between its moments; the `auto` setting when absent */
  auto?: boolean;
  enterMs?: number;
  /** In the middle of a moment of its own, which framing must not cut short */
  busy?: () => boolean;
  onShow?: () => void;
  onHide?: () => void;
}

export interface StageHandle {
  auto: boolean;
  preview: boolean;
  isVisible(): boolean;
  isFraming(): boolean;
  entering(): boolean;
  /** Brings the widget in, then calls back; at once when it is there already */
  show(landed?: () => void): void;
  hide(): void;
  /** In view without an entrance to wait for */
  reveal(): void;
}

/** Makes an element a widget that comes in for each of its moments and leaves again. */
export const stage = (element: HTMLElement, options: StageOptions = {}): StageHandle => {
  const auto = options.auto ?? bool('auto', true);
  const enterMs = options.enterMs || 380;
  let framing = preview;
  let visible = !auto || framing;
  let entrance = 0;
  const waiting: (() => void)[] = [];

  const atOnce = (change: () => void): void => {
    element.style.transition = 'none';
    change();
    element.getBoundingClientRect();
    element.style.transition = '';
  };

  element.classList.add('wk-stage');
  // Gone from the first frame, instead of leaving in front of everybody.
  if (!visible) atOnce(() => element.classList.add('away'));

  /** Ends the entrance and hands over who waited for it. */
  const endEntrance = (): (() => void)[] => {
    clearTimeout(entrance);
    entrance = 0;
    return waiting.splice(0);
  };

  const reveal = (): void => {
    if (visible) return;
    visible = true;
    const enter = (): void => element.classList.remove('away');
    if (isCatchingUp()) atOnce(enter);
    else enter();
    options.onShow?.();
  };

  const hide = (): void => {
    if (!auto || !visible || framing) return;
    visible = false;
    const owed = endEntrance();
    element.classList.add('away');
    options.onHide?.();
    // Whoever waited for the entrance still gets a turn, and may bring the widget straight back.
    for (const step of owed) guarded(step);
  };

  const show = (landed?: () => void): void => {
    // On the page before, it was there already.
    if (isCatchingUp()) reveal();
    if (visible && !entrance) {
      landed?.();
      return;
    }
    if (landed) waiting.push(landed);
    if (entrance) return;
    reveal();
    entrance = window.setTimeout(() => {
      for (const step of endEntrance()) guarded(step);
    }, enterMs);
  };

  on('framing', (message) => {
    if (preview) return;
    framing = Boolean(message?.on);
    if (framing) reveal();
    else if (!options.busy?.()) hide();
  });

  return {
    auto,
    preview,
    isVisible: () => visible,
    isFraming: () => framing,
    entering: () => entrance !== 0,
    show,
    hide,
    reveal,
  };
};
