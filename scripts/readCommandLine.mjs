import { parseArgs } from 'node:util';

/**
 * Parses the command line's options and arguments. Prints the usage and ends the process for `--help`, and if
 * an option is unknown.
 */
export function readCommandLine(usage, options = {}) {
  try {
    const parsedArgs = parseArgs({
      allowPositionals: true,
      options: { ...options, help: { type: 'boolean' } },
    });
    if (!parsedArgs.values.help) return parsedArgs;
    console.log(usage);
    process.exit();
  } catch (error) {
    if (!error.code?.startsWith('ERR_PARSE_ARGS')) throw error;
    // Print only the first sentence of Node's message: the rest gives advice that doesn't apply to npm.
    console.error(`${error.message.split('. ', 1)[0]}.\n\n${usage}`);
    process.exit(2);
  }
}
