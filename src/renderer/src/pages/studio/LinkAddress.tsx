import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { TextInput } from '../../ui/TextInput.tsx';
import { copyLink, useSurfaces } from './surfaces.ts';

/** What the streamer pastes into the streaming software. */
export function LinkAddress() {
  const t = useTranslator();
  const { linkUrl, isLinkCopied } = useSurfaces();
  return (
    <div className="flex gap-2">
      <TextInput
        readOnly
        value={linkUrl}
        aria-label={t('studio.capture.link')}
        onFocus={(event) => event.target.select()}
      />
      <Button icon={isLinkCopied ? 'check' : undefined} onClick={() => void copyLink()}>
        {t(isLinkCopied ? 'studio.link.copied' : 'studio.link.copy')}
      </Button>
    </div>
  );
}
