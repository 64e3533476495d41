const DRAWING_FILE = /3d\.ts$/;
const MODEL_LIBRARY = /^three($|\/)|\/models\/[^/]+$/;

/**
 * Returns the error message for an import, if it is wrong. Drawing 3D models needs a large library. The
 * launcher page must load it only when a model is drawn. So only files named `…3d.ts` may import it, and all
 * others must load these files with `import()`.
 */
const findFault = (file, specifier, isDynamic) => {
  if (DRAWING_FILE.test(file)) return undefined;
  if (MODEL_LIBRARY.test(specifier)) return 'Draw models in a file named …3d.ts, and load that by import().';
  if (DRAWING_FILE.test(specifier) && !isDynamic) {
    return 'Load this by import() when something is drawn: it brings a large library along.';
  }
  return undefined;
};

export default {
  meta: { name: 'models' },
  rules: {
    'only-when-drawn': {
      create(context) {
        const check = (node) => {
          const isType = node.importKind === 'type' || node.exportKind === 'type';
          const specifier = node.source?.value;
          const message =
            !isType &&
            typeof specifier === 'string' &&
            findFault(context.filename, specifier, node.type === 'ImportExpression');
          if (message) context.report({ node: node.source, message });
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
