const DRAWS = /3d\.ts$/;
const IS_LIBRARY = /^three($|\/)|\/models\/[^/]+$/;

/**
 * What draws models takes a large library, which a page of the launcher reads only once something is drawn: files
 * named `…3d.ts` use it, and everybody else loads those by `import()`.
 */
const faultOf = (file, specifier, isLater) => {
  if (DRAWS.test(file)) return undefined;
  if (IS_LIBRARY.test(specifier)) return 'Draw models in a file named …3d.ts, and load that by import().';
  if (DRAWS.test(specifier) && !isLater) {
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
            faultOf(context.filename, specifier, node.type === 'ImportExpression');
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
