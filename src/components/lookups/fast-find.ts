import { define } from '../../foundation/component';
import type { LookupRules } from './lookup';
import { LookupField } from './lookup-field';

/** Finds a record by what is typed: at the server, or among those that are here. */
export class FastFind extends define(LookupField, {
  type: 'tq_fast_find',
  settings: {
    queryMode: 'remote' as 'remote' | 'local',
    /** The parameter that carries the typed text, or the field that it is compared with. */
    queryParam: 'query',
    /** How many characters it takes to search; null: 3 for the server, 1 here. */
    minChars: null as number | null,
    /** Milliseconds without a key before it searches; null: 500 for the server, 10 here. */
    queryDelay: null as number | null,
    anyMatch: false,
    caseSensitive: false,
    allowCustomValue: false,
    /** Looks a value up that isn't in the list. */
    autoLoad: false,
  },
}) {
  protected get rules(): LookupRules {
    const isRemote = this.isRemote();
    return {
      store: this.getStore(),
      displayField: this.getDisplayField(),
      valueField: this.getValueField(),
      queryField: this.getQueryParam(),
      isRemote,
      minChars: this.getMinChars() ?? (isRemote ? 3 : 1),
      delay: this.getQueryDelay() ?? (isRemote ? 500 : 10),
      anyMatch: this.getAnyMatch(),
      caseSensitive: this.getCaseSensitive(),
      autoSelect: this.getAutoSelect(),
      allowCustomValue: this.getAllowCustomValue(),
      autoLoad: this.getAutoLoad(),
      offersText: false,
    };
  }

  isRemote() {
    return this.getQueryMode() === 'remote';
  }
}
