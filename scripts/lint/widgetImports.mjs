import { existsSync } from 'node:fs';
import { dirname, resolve, sep } from 'node:path';

const WIDGETS_FOLDER = ['src', 'overlays', 'widgets', ''].join(sep);

/**
 * Returns the error message for an import in a widget's file, if it is wrong. Each widget page loads the kit
 * as a separate script. A widget that imports one of the kit's inner files, instead of `kit.ts`, would get a
 * second copy of it, and this copy receives no events.
 */
const findFault = (file, specifier) => {
  const position = file.lastIndexOf(WIDGETS_FOLDER);
  if (position < 0 || !specifier.startsWith('.')) return undefined;
  const widgets = file.slice(0, position + WIDGETS_FOLDER.length - 1);
  const overlays = dirname(widgets);
  const [kind] = file.slice(widgets.length + 1).split(sep);
  const target = resolve(dirname(file), specifier);

  if (!target.startsWith(overlays + sep) || target === resolve(overlays, 'kit/kit.ts')) return undefined;
  if (target.startsWith(resolve(overlays, 'kit') + sep)) {
    return 'Import this from kit/kit.ts: any other file of the kit becomes a second copy, which hears no gifts.';
  }
  if (!target.startsWith(widgets + sep)) return 'A widget uses kit/kit.ts and src/shared only.';
  const [otherKind] = target.slice(widgets.length + 1).split(sep);
  if (otherKind === kind || !existsSync(resolve(widgets, otherKind, 'page.html'))) return undefined;
  return `${kind} and ${otherKind} are both widgets. What they share goes into a folder without page.html, or into the kit.`;
};

export default {
  meta: { name: 'overlays' },
  rules: {
    'widget-imports': {
      create(context) {
        const check = ({ source }) => {
          const message = typeof source?.value === 'string' && findFault(context.filename, source.value);
          if (message) context.report({ node: source, message });
        };
        return {
          ImportDeclaration: check,
          ImportExpression: check,
          ExportNamedDeclaration: check,
          ExportAllDeclaration: check,
        };
      },
    },
  },
};
