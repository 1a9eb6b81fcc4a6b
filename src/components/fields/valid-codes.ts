import { define } from '../../foundation/component';
import { validCodes } from '../../data/code-lists/valid-codes';
import { ChainedStore, type Filter, type Sorter } from '../../data/store';
import { Select } from './select';

/** One code of a list that the whole application shares; what it leaves out is left out here only. */
export class ValidCodes extends define(Select, {
  type: 'tq_select_valid_codes',
  settings: {
    displayField: 'DISPLAY',
    valueField: 'CODE',
    /** The list's name, as in "valid_codes_us_state_codes". */
    codeType: '',
    filters: [] as readonly Filter[],
    sorters: [] as readonly Sorter[],
  },
}) {
  #codes: ChainedStore | null = null;

  /** A code may be withdrawn, or its list missing. A mere number, such as an operator's, tells nobody anything. */
  protected override get nameless() {
    const code = this.getValue();
    return typeof code === 'string' && /\D/.test(code) ? code : '';
  }

  protected override ready() {
    super.ready();
    this.follow(
      () => [this.getCodeType(), this.getFilters(), this.getSorters()] as const,
      ([codeType, filters, sorters]) => {
        const old = this.#codes;
        const of = validCodes.getCodes(codeType);
        this.#codes = of && new ChainedStore({ of, filters, sorters });
        this.setStore(this.#codes);
        old?.end();
      },
    );
  }

  override end() {
    super.end();
    this.#codes?.end();
  }
}
