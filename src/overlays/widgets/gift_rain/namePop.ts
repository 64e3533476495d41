import {
  compact,
  find,
  handle,
  replay,
  setAvatar,
  setGiftPicture,
  sfx,
  createShowTimers,
  t,
  writeGiftName,
} from '../../kit/kit.ts';

const WAITING = 4;
const HOLD_MS = 2600;
/** While others wait */
const SHORT_HOLD_MS = 1500;
const LEAVE_MS = 320;

export interface NamePop {
  who: string;
  nick: string;
  avatar: string;
  gift: string;
  picture: string;
  /** Of one gift */
  coins: number;
}

/** Says who sent a large gift, one after another. */
export const namePops = () => {
  const pill = find('.pop');
  const steps = createShowTimers();
  let waiting: NamePop[] = [];
  let isBusy = false;

  const fill = ({ who, nick, avatar, gift, picture, coins }: NamePop): void => {
    setAvatar(find<HTMLImageElement>('.face img'), avatar, who || nick || '?');
    find('.name').textContent = handle(who, nick) || t('common.someone');
    setGiftPicture(find('.picture'), picture);
    writeGiftName(find('.gift'), gift, t('common.gift'));
    find('.worth').textContent = compact(coins);
  };

  const next = (): void => {
    const pop = waiting.shift();
    isBusy = pop !== undefined;
    if (!pop) return;
    // First of all: whatever fails in a pop, the next one still gets its turn.
    steps.schedule(waiting.length > 0 ? SHORT_HOLD_MS : HOLD_MS, () => {
      pill.classList.replace('on', 'out');
      steps.schedule(LEAVE_MS, next);
    });
    fill(pop);
    pill.classList.remove('out');
    replay(pill, 'on');
    sfx('alert_pop', { vol: 0.42 });
  };

  return {
    add(pop: NamePop): void {
      waiting = [...waiting, pop].slice(-WAITING);
      if (!isBusy) next();
    },
    /** For Studio's canvas: in full view, and for good */
    hold(pop: NamePop): void {
      fill(pop);
      pill.classList.add('held');
    },
  };
};
