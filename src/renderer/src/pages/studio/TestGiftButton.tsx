import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { ROSE, sendTestGift } from './scene/testGift.ts';

interface TestGiftButtonProps {
  giftId?: number;
  coins?: number;
  className?: string;
}

/** Shows the streamer what a viewer's gift will do, before anybody has sent one. */
export function TestGiftButton({ giftId = ROSE, coins = 1, className }: TestGiftButtonProps) {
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
