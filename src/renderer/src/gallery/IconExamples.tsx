import { LANGUAGES } from '../../../shared/languages.ts';
import { Flag } from '../icons/Flag.tsx';
import { Icon, type IconName } from '../icons/Icon.tsx';
import { ICON_IMAGES } from '../icons/iconImages.ts';
import { FILLED_ICON_PATHS, ICON_PATHS } from '../icons/iconPaths.ts';
import { GallerySection, Example } from './Example.tsx';

const getNames = (table: object) => Object.keys(table) as IconName[];

const NamedIcon = ({ name }: { name: IconName }) => (
  <figure className="flex w-20 flex-col items-center gap-2 py-1 text-gray-200">
    <Icon name={name} className="size-6" />
    <figcaption translate="no" className="max-w-full text-center text-[10px] wrap-anywhere text-gray-500">
      {name}
    </figcaption>
  </figure>
);

export const IconExamples = () => (
  <GallerySection id="icons" title="Icons and flags">
    <Example label="Outline and filled icons" wide>
      {[...getNames(ICON_PATHS), ...getNames(FILLED_ICON_PATHS)].map((name) => (
        <NamedIcon key={name} name={name} />
      ))}
    </Example>
    <Example label="Picture icons">
      {getNames(ICON_IMAGES).map((name) => (
        <NamedIcon key={name} name={name} />
      ))}
    </Example>
    <Example label="Flags">
      {Object.values(LANGUAGES).map(({ flag, label }) => (
        <figure key={flag} className="flex w-24 flex-col items-center gap-2 py-1">
          <div className="flex items-end gap-2">
            <Flag code={flag} width={48} />
            <Flag code={flag} />
          </div>
          <figcaption className="text-[10px] text-gray-500">{label}</figcaption>
        </figure>
      ))}
    </Example>
  </GallerySection>
);
