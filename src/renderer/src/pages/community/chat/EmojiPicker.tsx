import { useId, useState } from 'react';
import { useTranslator } from '../../../i18n/index.ts';
import { getCloseOnBlurProps } from '../../../ui/getCloseOnBlurProps.ts';
import { IconButton } from '../../../ui/IconButton.tsx';

const EMOJIS =
  '😀 😂 🤣 😊 😍 🥰 😎 🤩 🤔 😅 😭 😡 😱 🥳 😴 🙃 👍 👎 👏 🙌 🙏 💪 👀 🤝 ❤️ 🧡 💛 💚 💙 💜 🔥 ✨ 🎉 🎮 🏆 💎 🎁 💯 ✅ ❌ ⚡ 🚀 🌈 ⭐ 💡 🎵 💰 👑'.split(
    ' ',
  );

export function EmojiPicker({ disabled, onPick }: { disabled: boolean; onPick: (emoji: string) => void }) {
  const t = useTranslator();
  const id = useId();
  const [isOpen, setIsOpen] = useState(false);
  const label = t('community.composer.emoji');
  return (
    <>
      <IconButton
        icon="faceSmile"
        label={label}
        type="button"
        active={isOpen}
        disabled={disabled}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        popoverTarget={id}
        {...getCloseOnBlurProps(id)}
        className="size-8"
      />
      <div
        id={id}
        popover="auto"
        role="dialog"
        aria-label={label}
        {...getCloseOnBlurProps(id)}
        onToggle={({ newState }) => setIsOpen(newState === 'open')}
        className="drop-down w-max animate-pop-in rounded-xl border border-white/10 bg-popup p-2 shadow-2xl shadow-black/60"
      >
        {isOpen && (
          <div className="grid grid-cols-8 gap-0.5">
            {EMOJIS.map((emoji, index) => (
              <button
                key={emoji}
                type="button"
                aria-label={emoji}
                autoFocus={index === 0}
                popoverTarget={id}
                popoverTargetAction="hide"
                onClick={() => onPick(emoji)}
                className="press-90 focus-ring flex size-8 font-chat items-center justify-center rounded-lg text-lg leading-none hover:bg-white/10"
              >
                {emoji}
              </button>
            ))}
          </div>
        )}
      </div>
    </>
  );
}
