import type { ReactNode } from 'react';
import { goToPage } from '../../app/navigation.ts';
import { useCanSendFeedback, openFeedbackForm } from '../../app/openFeedbackForm.ts';
import { useStreamer } from '../../data/account/accountSession.ts';
import { useWallet } from '../../data/account/wallet.ts';
import { Icon } from '../../icons/Icon.tsx';
import { useTranslator } from '../../i18n/index.ts';
import { AvatarInitial } from '../../people/AvatarInitial.tsx';
import { classes } from '../../ui/classes.ts';
import { DropDown } from '../../ui/DropDown.tsx';

/** The account's menu in the top bar. Its button shows the streamer's avatar. */
export function AccountMenu() {
  const t = useTranslator();
  const { displayNameOrFallback } = useStreamer();
  const frame = useWallet().wallet?.wornItems.frame;
  const canSendFeedback = useCanSendFeedback();
  return (
    <DropDown
      label={t('common.nav.profile')}
      buttonClass="focus-ring ml-1 flex items-center gap-1 rounded-full p-0.5 pr-1.5 transition-colors hover:bg-white/8"
      renderButton={(isOpen) => (
        <>
          <AvatarInitial isMe name={displayNameOrFallback} frame={frame} />
          <Icon
            name="chevronDown"
            strokeWidth={2}
            className={classes(
              'size-3.5 text-gray-400 transition-transform @min-[50rem]:@max-[60rem]:hidden',
              isOpen && 'rotate-180',
            )}
          />
        </>
      )}
      className="w-60 p-1.5"
    >
      <MenuEntry onChoose={() => goToPage('profile')}>
        <AvatarInitial isMe name={displayNameOrFallback} frame={frame} />
        <span className="min-w-0 text-left">
          <span className="block text-sm leading-tight font-semibold wrap-anywhere">
            {displayNameOrFallback || '?'}
          </span>
          <span className="text-[11px] text-gray-400">{t('common.nav.viewProfile')}</span>
        </span>
      </MenuEntry>
      {canSendFeedback && (
        <>
          <hr className="my-1.5 border-white/8" />
          <MenuEntry onChoose={() => openFeedbackForm('idea')}>
            <Icon name="navFeedback" className="size-5" />
            <span className="text-sm font-semibold">{t('common.nav.feedback')}</span>
          </MenuEntry>
        </>
      )}
    </DropDown>
  );
}

const MenuEntry = ({ onChoose, children }: { onChoose: () => void; children: ReactNode }) => (
  <button
    type="button"
    data-closes
    onClick={onChoose}
    className="focus-ring flex w-full items-center gap-3 rounded-lg p-2 transition-colors hover:bg-white/8"
  >
    {children}
  </button>
);
