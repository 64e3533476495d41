import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { ROSE_GIFT_ID, sendTestGift } from './scene/testGift.ts';

interface TestGiftButtonProps {
  giftId?: number;
  coins?: number;
  className?: string;
}

/** Sends a test gift to the widgets, so that the streamer can see how they react. */
export function TestGiftButton({ giftId = ROSE_GIFT_ID, coins = 1, className }: TestGiftButtonProps) {
  const t = useTranslator();
  return (
    <Button
      icon="gift"
      type="button"
      title={t('studio.wheel.testTip')}
      onClick={() => sendTestGift(giftId, coins)}
      className={className}
    >
      {t('studio.elements.testGift')}
    </Button>
  );
}
