import type { Switches } from '../browser/switches.ts';

/** The switches of this process, from its own command line and from the app's code. */
class CommandLine {
  readonly switches: Switches = new Map();

  /** Takes the switches out of a list of arguments. */
  read(args: string[]): void {
    for (const arg of args) {
      const [, name, value = ''] = /^--([^=]+)(?:=(.*))?$/s.exec(arg) ?? [];
      if (name) this.switches.set(name, value);
    }
  }

  appendSwitch(name: string, value = ''): void {
    // As in Electron, a second list of features makes the first one forgotten.
    this.switches.set(name.replace(/^--/, ''), value);
  }

  appendArgument(argument: string): void {
    this.read([argument]);
  }

  hasSwitch(name: string): boolean {
    return this.switches.has(name);
  }

  getSwitchValue(name: string): string {
    return this.switches.get(name) ?? '';
  }

  removeSwitch(name: string): void {
    this.switches.delete(name);
  }
}

export const commandLine = new CommandLine();
