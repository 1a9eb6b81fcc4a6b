import { record, text } from '../record';
import { dashed } from '../../foundation/text';

/** One code of a list. Each kind of list tells which fields hold the code and its description. */
export class CodeRecord extends record('valid_code', { id: text({ fieldOption: 'PRIMARY KEY' }) }) {
  static readonly code: string = 'CODE_VALUE';
  static readonly description: string = 'DESCRIPTION';

  constructor(data: Readonly<Record<string, any>> = {}, isReply = false) {
    super({ ...data, id: data[new.target.code] }, isReply);
  }

  get CODE(): string {
    return this.stored((this.kind as typeof CodeRecord).code);
  }

  /** What it stands for. */
  get description(): string {
    return this.stored((this.kind as typeof CodeRecord).description) ?? '';
  }

  /** The text by which people choose a code. */
  get DISPLAY(): string {
    return this.showsCode() ? dashed(this.CODE, this.description) : this.description;
  }

  protected showsCode(): boolean {
    return this.stored('DISPLAY_CODE') !== false;
  }
}
