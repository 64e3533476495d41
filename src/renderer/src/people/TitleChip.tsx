import { cosmeticLabel } from '../data/account/cosmetics.ts';
import { useTranslator } from '../i18n/index.ts';

/** The title that a person has bought in the shop, shown after their name. */
export function TitleChip({ id: wornTitleId }: { id?: string | null | undefined }) {
  const t = useTranslator();
  return (
    wornTitleId && (
      <span className="rounded-full bg-white/8 px-1.5 py-0.5 text-[10px] leading-none font-semibold text-gray-300 italic">
        {cosmeticLabel(t, wornTitleId)}
      </span>
    )
  );
}
