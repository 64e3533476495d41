import { type CSSProperties, useState } from 'react';
import { prefersReducedMotion } from '../../cards/prefersReducedMotion.ts';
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
import { setShownGiftBox, useShownGiftBox } from './shownGiftBox.ts';

const ACCENT = '#ffc928';
/** How long the box shakes before it opens, in ms, even if the web service responds sooner. */
const SUSPENSE_MS = 750;

export function GiftBoxDialog() {
  const box = useShownGiftBox();
  return box && <OpenDialog box={box} />;
}

type Phase = 'closed' | 'opening' | 'open' | Extract<GiftOpenResult, { ok: false }>['code'];

function OpenDialog({ box }: { box: GiftBox }) {
  const t = useTranslator();
  const [phase, setPhase] = useState<Phase>('closed');
  const [openedRewards, setOpenedRewards] = useState<readonly GiftBoxReward[]>();
  const unopenedBoxes = useGiftBoxes();
  /**
   * All unopened gift boxes when the dialog opens. The dialog is high enough for the largest of them, so that
   * the button stays under the pointer while the streamer opens one after the other.
   */
  const [initialBoxes] = useState(unopenedBoxes);
  const nextBox = unopenedBoxes.find(({ id }) => id !== box.id);
  const rewards = openedRewards ?? box.rewards;
  const canOpen = phase === 'closed' || phase === 'error';
  const isOpen = phase === 'open';

  async function open() {
    if (!canOpen) return;
    setPhase('opening');
    const suspense = new Promise((resolve) => setTimeout(resolve, prefersReducedMotion() ? 0 : SUSPENSE_MS));
    const [result] = await Promise.all([openGiftBox(box), suspense]);
    if (result.ok) setOpenedRewards(result.rewards);
    setPhase(result.ok ? 'open' : result.code);
  }
  const close = () => {
    if (phase !== 'opening') setShownGiftBox(null);
  };
  function showNextBox() {
    setPhase('closed');
    setOpenedRewards(undefined);
    setShownGiftBox(nextBox ?? null);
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
          {/* The same button is used in all phases and so keeps the focus. Pressing Enter repeatedly
              opens all boxes. */}
          <Button
            key="on"
            autoFocus
            variant={phase === 'expired' ? 'secondary' : 'primary'}
            {...(isOpen
              ? nextBox
                ? { 'data-gift-next': true, onClick: showNextBox, children: t('giftbox.next') }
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
        {/* The rewards take up their space from the start, so that the box doesn't move when it opens. */}
        <div className="grid px-5 pt-3 pb-5 *:[grid-area:1/1]">
          <div aria-live="polite" className={classes('flex flex-col gap-2', !isOpen && 'invisible')}>
            <RewardList rewards={rewards} />
          </div>
          {initialBoxes
            .filter(({ id }) => id !== box.id)
            .map((other) => (
              <div key={other.id} aria-hidden className="invisible flex flex-col gap-2">
                <RewardList rewards={other.rewards} />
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

function RewardList({ rewards }: { rewards: readonly GiftBoxReward[] }) {
  const t = useTranslator();
  return (
    <>
      <SectionLabel className="text-center">{t('giftbox.inside')}</SectionLabel>
      <ul className={classes('grid gap-1.5', rewards.length > 3 && 'grid-cols-2')}>
        {rewards.map((reward, index) => (
          <li
            key={index}
            style={{ '--place': index } as CSSProperties}
            className="gift-reward flex items-center gap-3 rounded-xl bg-white/6 px-3 py-2 text-sm font-semibold wrap-anywhere text-white"
          >
            <img
              src={reward.kind === 'tokens' ? 'shop/coin.webp' : 'shop/gift-closed.webp'}
              alt=""
              draggable={false}
              className="size-7.5"
            />
            {getRewardText(t, reward)}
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

const getRewardText = (t: Translator, reward: GiftBoxReward) =>
  reward.kind === 'item'
    ? cosmeticLabel(t, reward.id)
    : t('giftbox.tokens', { n: reward.amount.toLocaleString(t.locale) });
