import { formatRpShort } from '@meradin/domain/customers/formatRpShort';
import { fmtIDRshort, formatNumber } from '@meradin/domain/money/formatIDR';
import type { AppLang } from '../../i18n/lang';
import { currentLang } from '../../i18n/translate';

const UNITS: Record<Exclude<AppLang, 'ID'>, readonly (readonly [size: number, unit: string])[]> = {
  EN: [
    [1e9, 'bn'],
    [1e6, 'm'],
    [1e3, 'k'],
  ],
  中: [
    [1e8, '亿'],
    [1e4, '万'],
  ],
};

interface Shown {
  showSymbol?: boolean;
  /** Smaller amounts are written out. */
  from?: 1_000 | 1_000_000;
  lang?: AppLang;
}

/** For narrow places: "Rp 1,3jt". The Indonesian "M" of a billion would be a million to whoever reads English. */
export function shortMoney(amount: number, shown: Shown = {}): string {
  const { showSymbol = true, from = 1_000_000, lang = currentLang() ?? 'ID' } = shown;
  const size = Math.abs(amount);
  if (lang === 'ID')
    return from === 1_000 && size < 1_000_000 ? formatRpShort(amount) : fmtIDRshort(amount, { showSymbol });
  const tenths = (unit: number) => Math.round((size * 10) / unit);
  const units = size < from ? [] : UNITS[lang];
  // 999,96 million are a billion already, 950 million aren't.
  const unit = units.find(([unit], at) => {
    const [below = 1] = units[at + 1] ?? [];
    return (tenths(below) * below) / 10 >= unit;
  });
  const figure = unit ? `${String(tenths(unit[0]) / 10).replace('.', ',')}${unit[1]}` : formatNumber(size);
  return (amount < 0 ? '−' : '') + (showSymbol ? 'Rp ' : '') + figure;
}
