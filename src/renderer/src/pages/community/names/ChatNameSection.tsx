import { useState } from 'react';
import { useChatState } from '../../../data/community/community.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { Card } from '../../../ui/Card.tsx';
import { ChatNamePicker } from './ChatNamePicker.tsx';
import { useInitialChatName } from './useInitialChatName.ts';

/**
 * The profile's section for the chat name. Shows nothing if the server doesn't let users choose their names. While the
 * connection is lost, the section stays: otherwise, the streamer would lose the name that they are typing.
 */
export function ChatNameSection() {
  const t = useTranslator();
  const me = useChatState((state) => state.me);
  const hasChosenNames = useChatState(({ features }) => features.names);
  const initialName = useInitialChatName();
  const [isOpen, setIsOpen] = useState(false);
  const [savedName, setSavedName] = useState<string | null>(null);
  if (!me || !hasChosenNames) return null;
  return (
    <Card className="flex flex-col items-start gap-3 p-6">
      <div>
        <h3 className="font-display text-base font-bold">{t('community.name.profile.title')}</h3>
        <p className="text-xs text-gray-400">{t('community.name.profile.hint')}</p>
      </div>
      <p className="text-sm font-semibold wrap-anywhere text-white">
        {me.nameChosen ? me.name : t('community.name.profile.notChosen', { name: me.name })}
      </p>
      <p role="status" className="text-xs text-live empty:hidden">
        {savedName !== null && t('community.name.saved', { name: savedName })}
      </p>
      <Button icon="pencil" onClick={() => setIsOpen(true)}>
        {t(me.nameChosen ? 'community.name.change' : 'community.name.chooseButton')}
      </Button>
      {isOpen && (
        <ChatNamePicker
          initial={initialName}
          isChanging={me.nameChosen}
          onClose={() => setIsOpen(false)}
          onSaved={setSavedName}
        />
      )}
    </Card>
  );
}
