import { type CSSProperties, useState } from 'react';
import { prefersStill } from '../../cards/prefersStill.ts';
import { cosmeticLabel } from '../../data/account/cosmetics.ts';
import {
  type GiftBox,
  type GiftBoxReward,
  type GiftOpenResult,
  openGiftBox,
  useGiftBoxes,
} from '../../data/account/giftBoxes.ts';
import { type Translator, useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { classes } from '../../ui/classes.ts';
import { Modal } from '../../ui/Modal.tsx';
import { SectionLabel } from '../../ui/SectionLabel.tsx';
import './giftBox.css';
import { showGift, useShownGift } from './shownGift.ts';

const ACCENT = '#ffc928';
/** However quick the answer is, the streamer gets to wonder what is inside. */
const SUSPENSE_MS = 750;

export function GiftBoxDialog() {
  const box = useShownGift();
  return box && <Present box={box} />;
}

type Phase = 'closed' | 'opening' | 'open' | Extract<GiftOpenResult, { ok: false }>['code'];

function Present({ box }: { box: GiftBox }) {
  const t = useTranslator();
  const [phase, setPhase] = useState<Phase>('closed');
  const [inside, setInside] = useState<readonly GiftBoxReward[]>();
  const waiting = useGiftBoxes();
  /** The dialog is high enough for each of them, so that one button opens them all under a pointer that rests. */
  const [all] = useState(waiting);
  const next = waiting.find(({ id }) => id !== box.id);
  const rewards = inside ?? box.rewards;
  const canOpen = phase === 'closed' || phase === 'error';
  const isOpen = phase === 'open';

  async function open() {
    if (!canOpen) return;
    setPhase('opening');
    const suspense = new Promise((over) => setTimeout(over, prefersStill() ? 0 : SUSPENSE_MS));
    const [result] = await Promise.all([openGiftBox(box), suspense]);
    if (result.ok) setInside(result.rewards);
    setPhase(result.ok ? 'open' : result.code);
  }
  const close = () => {
    if (phase !== 'opening') showGift(null);
  };
  function takeNext() {
    setPhase('closed');
    setInside(undefined);
    showGift(next ?? null);
  }

  return (
    <Modal
      open
      onClose={close}
      icon="gift"
      accent={ACCENT}
      title={box.title || t('giftbox.title')}
      subtitle={t('giftbox.from')}
      maxWidth="max-w-sm"
      footer={
        <>
          {phase !== 'expired' && !isOpen && (
            <Button variant="ghost" aria-disabled={!canOpen} onClick={close}>
              {t('giftbox.later')}
            </Button>
          )}
          {/* One button all the way: whoever opens gifts by keyboard only presses Enter. */}
          <Button
            key="on"
            autoFocus
            variant={phase === 'expired' ? 'secondary' : 'primary'}
            {...(isOpen
              ? next
                ? { 'data-gift-next': true, onClick: takeNext, children: t('giftbox.next') }
                : { 'data-gift-done': true, onClick: close, children: t('giftbox.done') }
              : phase === 'expired'
                ? { onClick: close, children: t('giftbox.close') }
                : {
                    'data-gift-open': true,
                    'aria-disabled': !canOpen,
                    onClick: () => void open(),
                    children: t(canOpen ? 'giftbox.open' : 'giftbox.opening'),
                  })}
          />
        </>
      }
    >
      <div data-gift-dialog data-gift-phase={phase} className="overflow-hidden">
        <div className="relative flex h-56 items-end justify-center">
          <span aria-hidden className="gift-rays absolute -bottom-6 size-60" style={{ color: ACCENT }} />
          <button
            key={box.id}
            type="button"
            tabIndex={-1}
            aria-label={t('giftbox.open')}
            disabled={!canOpen}
            onClick={() => void open()}
            className="size-44 animate-puddle-pop"
          >
            <span
              className={classes('gift-sway block size-full', phase === 'expired' && 'opacity-50 grayscale')}
            >
              <span className="gift-shake relative block size-full">
                <img
                  src="shop/gift-base.webp"
                  alt=""
                  draggable={false}
                  className="gift-base absolute inset-0"
                />
                <img
                  src="shop/gift-lid.webp"
                  alt=""
                  draggable={false}
                  className="gift-lid absolute inset-0"
                />
              </span>
            </span>
          </button>
        </div>
        {/* What is inside has its room from the start: the box stays where it is while it opens. */}
        <div className="grid px-5 pt-3 pb-5 *:[grid-area:1/1]">
          <div aria-live="polite" className={classes('flex flex-col gap-2', !isOpen && 'invisible')}>
            <Inside rewards={rewards} />
          </div>
          {all
            .filter(({ id }) => id !== box.id)
            .map((other) => (
              <div key={other.id} aria-hidden className="invisible flex flex-col gap-2">
                <Inside rewards={other.rewards} />
              </div>
            ))}
          <div
            className={classes(
              'flex flex-col justify-center gap-2 text-center text-sm leading-relaxed wrap-anywhere',
              isOpen && 'invisible',
            )}
          >
            {phase !== 'expired' && (
              <p className="whitespace-pre-line text-gray-200">{box.message || t('giftbox.tap')}</p>
            )}
            <p role="status" className={phase === 'error' ? 'text-red-400' : 'text-gray-300'}>
              {phase === 'expired' && t('giftbox.expired')}
              {phase === 'error' && t('giftbox.error')}
            </p>
          </div>
        </div>
      </div>
    </Modal>
  );
}

function Inside({ rewards }: { rewards: readonly GiftBoxReward[] }) {
  const t = useTranslator();
  return (
    <>
      <SectionLabel className="text-center">{t('giftbox.inside')}</SectionLabel>
      <ul className={classes('grid gap-1.5', rewards.length > 3 && 'grid-cols-2')}>
        {rewards.map((reward, place) => (
          <li
            key={place}
            style={{ '--place': place } as CSSProperties}
            className="gift-reward flex items-center gap-3 rounded-xl bg-white/6 px-3 py-2 text-sm font-semibold wrap-anywhere text-white"
          >
            <img
              src={reward.kind === 'tokens' ? 'shop/coin.webp' : 'shop/gift-closed.webp'}
              alt=""
              draggable={false}
              className="size-7.5"
            />
            {rewardText(t, reward)}
          </li>
        ))}
      </ul>
      <p
        style={{ '--place': rewards.length } as CSSProperties}
        className="gift-reward text-center text-xs text-gray-400"
      >
        {t('giftbox.added')}
      </p>
    </>
  );
}

const rewardText = (t: Translator, reward: GiftBoxReward) =>
  reward.kind === 'item'
    ? cosmeticLabel(t, reward.id)
    : t('giftbox.tokens', { n: reward.amount.toLocaleString(t.locale) });
