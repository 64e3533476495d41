import { type FormEvent, useState } from 'react';
import { collapseSpaces } from '../../../data/community/chatText.ts';
import { Icon } from '../../../icons/Icon.tsx';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { TextInput } from '../../../ui/TextInput.tsx';

const MAX_TERM_LENGTH = 80;

/**
 * Adds the typed terms, separated by commas or line breaks. Skips terms that the list already has, regardless
 * of upper and lower case.
 */
export function addFilterTerms(terms: readonly string[], typedText: string): readonly string[] {
  const allTerms = [...terms];
  for (const piece of typedText.split(/[,，、\r\n]/)) {
    const term = collapseSpaces(piece).slice(0, MAX_TERM_LENGTH).trim();
    const isKnown = allTerms.some((existingTerm) => existingTerm.toLowerCase() === term.toLowerCase());
    if (term !== '' && !isKnown) allTerms.push(term);
  }
  return allTerms;
}

interface FilterTermListProps {
  label: string;
  terms: readonly string[];
  onChange: (terms: readonly string[]) => void;
  disabled: boolean;
}

export function FilterTermList({ label, terms, onChange, disabled }: FilterTermListProps) {
  const t = useTranslator();
  const [typedText, setTypedText] = useState('');
  const addTypedTerms = (event: FormEvent) => {
    event.preventDefault();
    if (disabled || typedText.trim() === '') return;
    onChange(addFilterTerms(terms, typedText));
    setTypedText('');
  };
  return (
    <section aria-label={label} className="flex flex-col gap-2">
      <h3 className="text-xs font-semibold text-gray-200">
        {label} <span className="font-normal text-gray-400 tabular-nums">{terms.length}</span>
      </h3>
      <form onSubmit={addTypedTerms} className="flex gap-2">
        <TextInput
          value={typedText}
          maxLength={400}
          aria-label={label}
          placeholder={t('community.moderation.filter.placeholder')}
          onChange={({ target }) => setTypedText(target.value)}
        />
        <Button disabled={disabled || typedText.trim() === ''}>{t('community.moderation.filter.add')}</Button>
      </form>
      {terms.length === 0 ? (
        <p className="text-[11px] text-gray-400">{t('community.moderation.filter.empty')}</p>
      ) : (
        <ul className="flex max-h-48 flex-wrap gap-1.5 overflow-y-auto">
          {terms.map((term) => (
            <li
              key={term}
              className="inline-flex max-w-full items-center gap-1 rounded-md border border-white/10 bg-white/5 py-0.5 pr-0.5 pl-2 text-[11px] text-gray-200"
            >
              <span className="wrap-anywhere">{term}</span>
              <button
                type="button"
                disabled={disabled}
                aria-label={t('community.moderation.filter.remove', { term })}
                title={t('community.moderation.filter.remove', { term })}
                onClick={() => onChange(terms.filter((existingTerm) => existingTerm !== term))}
                className="focus-ring rounded-sm p-1 text-gray-400 enabled:hover:text-white disabled:opacity-40"
              >
                <Icon name="x" strokeWidth={2} className="size-3" />
              </button>
            </li>
          ))}
        </ul>
      )}
    </section>
  );
}
