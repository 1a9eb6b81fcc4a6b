import type { Base } from './base';

/** What belongs to a setting by its name, the same in every class that has it. */
export interface SettingNames {
  readonly getter: string;
  readonly setter: string;
  /** The steps' names: `applyText` may change or refuse a value, `updateText` acts on the new one. */
  readonly apply: string;
  readonly update: string;
  /** Fired after each change, as in "text_changed", with the component, the new value and the one before. */
  readonly event: string;
  readonly get: (this: Base) => unknown;
  readonly set: (this: Base, value: unknown) => void;
}

const namesBySetting = new Map<string, SettingNames>();
const settingsByStep = new Map<string, string>();

export function namesOf(name: string): SettingNames {
  const known = namesBySetting.get(name);
  if (known) return known;
  const Name = name[0]!.toUpperCase() + name.slice(1);
  const names: SettingNames = {
    getter: `get${Name}`,
    setter: `set${Name}`,
    apply: `apply${Name}`,
    update: `update${Name}`,
    event: `${name.replaceAll(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`)}_changed`,
    get() {
      return this.readSetting(name);
    },
    set(value) {
      this.writeSetting(name, value);
    },
  };
  namesBySetting.set(name, names);
  settingsByStep.set(names.apply, name);
  settingsByStep.set(names.update, name);
  return names;
}

/** The setting that a method is a step of. */
export const settingOfStep = (method: string) => settingsByStep.get(method);
