import { define, Display, html, nothing } from '../../foundation/component';
import { formatCount, formatNumber, readNumber } from '../../foundation/number';

export type FigureFormat = 'status' | 'money' | 'percent';

/** A number or word that is read at a glance, with what it counts below it. */
export interface Figure {
  readonly value: string | number | null | undefined;
  readonly label?: string;
  /** Such as "$" or "days". */
  readonly symbol?: string;
  readonly symbolAt?: 'left' | 'right';
  readonly format?: FigureFormat;
  readonly tone?: 'good' | 'bad';
}

const formats: Record<FigureFormat, (value: string | number) => string> = {
  status: String,
  money: (value) => formatCount(value),
  percent: (value) => formatNumber(value, { decimals: 1 }),
};

/** What is owed beyond the terms is bad news, unless it is nothing or in the customer's favour. */
const isOverdue = ({ label, value }: Figure) => label === 'BEYOND TERMS' && readNumber(value) > 0;

function toneOf(figure: Figure) {
  if (figure.tone) return figure.tone;
  if (figure.format === 'status') return figure.value === 'ACTIVE' ? 'good' : 'bad';
  return isOverdue(figure) ? 'bad' : '';
}

function cell(figure: Figure) {
  const { value, label, symbol, symbolAt = 'left', format } = figure;
  const text = value != null && (format ? formats[format](value) : value);
  return html`<div>
    ${
      text === false
        ? html`<span class="figure soft">N/A</span>`
        : html`<span class="figure ${toneOf(figure)}">
            ${symbolAt === 'left' ? symbol : nothing}${text}${symbolAt === 'right' ? symbol : nothing}
          </span>`
    }
    ${label ? html`<span class="soft small">${label}</span>` : nothing}
  </div>`;
}

/** A row of figures side by side; nothing is known of any of them: "No Data Found". */
export const figureRow = (figures: readonly Figure[]) =>
  figures.some(({ value }) => value !== undefined)
    ? html`<div class="figures inset">${figures.map(cell)}</div>`
    : html`<p class="empty">No Data Found</p>`;

/** Rows of figures, as dashboard cards show them. */
export class InfoDisplay extends define(Display, {
  type: 'common_widget_info_display',
  settings: { rows: [] as readonly (readonly Figure[])[] },
}) {
  override template() {
    return html`${this.getRows().map(figureRow)}`;
  }
}
