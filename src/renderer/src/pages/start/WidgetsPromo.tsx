import { openStudio } from '../../app/openStudio.ts';
import { StoreTag } from '../../cards/StoreTag.tsx';
import { useTranslator } from '../../i18n/index.ts';
import { HomeSection } from './HomeSection.tsx';

/**
 * The widgets that are shown. Each entry contains the name of the widget's page, which is also the name of
 * its picture, and the text key of its title.
 */
const PROMO_WIDGETS = [
  ['boss_battle', 'home.widgets.names.boss'],
  ['plinko', 'home.widgets.names.plinko'],
  ['slots', 'home.widgets.names.slots'],
  ['hype_meter', 'home.widgets.names.hype'],
] as const;

/** Presents some of Studio's new widgets. */
export function WidgetsPromo() {
  const t = useTranslator();
  const openWidgets = () => openStudio();
  return (
    <HomeSection
      title={t('home.widgets.title')}
      note={t('home.widgets.note')}
      openButtonText={t('home.widgets.cta')}
      onOpen={openWidgets}
    >
      <div className="grid grid-cols-2 gap-4 @2xl:grid-cols-4">
        {PROMO_WIDGETS.map(([widget, name]) => (
          <button
            key={widget}
            type="button"
            onClick={openWidgets}
            className="group flex min-w-0 flex-col gap-2 text-left outline-hidden"
          >
            <span className="relative aspect-[16/10] w-full rounded-xl bg-zl-inset ring-1 ring-white/10 transition-shadow ring-inset group-hover:ring-white/45 group-focus-visible:ring-3 group-focus-visible:ring-white/80">
              <img
                src={`overlays/thumbs/${widget}.png`}
                alt=""
                loading="lazy"
                decoding="async"
                draggable={false}
                className="absolute inset-0 size-full object-contain p-4"
              />
              <StoreTag tone="hot" className="absolute top-2 left-2">
                {t('home.common.new')}
              </StoreTag>
            </span>
            <span className="text-[13px] leading-tight font-semibold text-gray-100">{t(name)}</span>
          </button>
        ))}
      </div>
    </HomeSection>
  );
}
