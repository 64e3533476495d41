import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { TextInput } from '../../ui/TextInput.tsx';
import { copyLink, useSceneOutputState } from './sceneOutput.ts';

/**
 * Shows the URL of the hosted link, which the streamer pastes into the streaming software. While the field
 * isn't focused, the URL is shown as dots: Studio may be visible on the stream, and the URL gives access to
 * the scene.
 */
export function OverlayLinkField() {
  const t = useTranslator();
  const { linkUrl, isLinkCopied } = useSceneOutputState();
  return (
    <div className="flex gap-2">
      <TextInput
        readOnly
        value={linkUrl}
        className="not-focus:[-webkit-text-security:disc]"
        aria-label={t('studio.capture.link')}
        onFocus={(event) => event.target.select()}
      />
      <Button icon={isLinkCopied ? 'check' : undefined} onClick={() => void copyLink()}>
        {t(isLinkCopied ? 'studio.link.copied' : 'studio.link.copy')}
      </Button>
    </div>
  );
}
