import { existsSync } from 'node:fs';
import { dirname, resolve, sep } from 'node:path';

const WIDGETS = ['src', 'overlays', 'widgets', ''].join(sep);

/**
 * What is wrong with an import in a widget's file, if anything. Every page loads the kit as one script of its own:
 * whoever imports a file behind `kit.ts` gets a second copy of it, whose hub hears nothing.
 */
const faultOf = (file, specifier) => {
  const at = file.lastIndexOf(WIDGETS);
  if (at < 0 || !specifier.startsWith('.')) return undefined;
  const widgets = file.slice(0, at + WIDGETS.length - 1);
  const overlays = dirname(widgets);
  const [kind] = file.slice(widgets.length + 1).split(sep);
  const target = resolve(dirname(file), specifier);

  if (!target.startsWith(overlays + sep) || target === resolve(overlays, 'kit/kit.ts')) return undefined;
  if (target.startsWith(resolve(overlays, 'kit') + sep)) {
    return 'Import this from kit/kit.ts: any other file of the kit becomes a second copy, which hears no gifts.';
  }
  if (!target.startsWith(widgets + sep)) return 'A widget uses kit/kit.ts and src/shared only.';
  const [other] = target.slice(widgets.length + 1).split(sep);
  if (other === kind || !existsSync(resolve(widgets, other, 'page.html'))) return undefined;
  return `${kind} and ${other} are both widgets. What they share goes into a folder without page.html, or into the kit.`;
};

export default {
  meta: { name: 'overlays' },
  rules: {
    'widget-imports': {
      create(context) {
        const check = ({ source }) => {
          const message = typeof source?.value === 'string' && faultOf(context.filename, source.value);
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
