import { bool } from '../page/address.ts';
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

  element.classList.add('wk-stage');
  if (!visible) {
    // Gone from the first frame, instead of leaving in front of everybody.
    element.style.transition = 'none';
    element.classList.add('away');
    element.getBoundingClientRect();
    element.style.transition = '';
  }

  /** Ends the entrance and hands over who waited for it. */
  const endEntrance = (): (() => void)[] => {
    clearTimeout(entrance);
    entrance = 0;
    return waiting.splice(0);
  };

  const reveal = (): void => {
    if (visible) return;
    visible = true;
    element.classList.remove('away');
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
