import type { StaffSummary } from '@meradin/wire/service/staffSums';
import type { Translate } from '../../i18n/translate';
import { rowLine, wrapText } from '../../printer/escpos';
import { rekapRows } from './rekapRows';

/** As on the report of the shift. */
export const rekapLines = (summary: StaffSummary, t: Translate): string =>
  rekapRows(summary, t)
    .map(({ label, value }) => {
      // What doesn't fit beside the amount stands above it.
      const rows = wrapText(label);
      return rows.length > 1 ? `${rows.join('\n')}\n${rowLine('', value)}` : rowLine(label, value);
    })
    .join('');
