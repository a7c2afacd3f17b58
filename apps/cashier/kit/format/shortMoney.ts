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
  if (lang === 'ID') return from === 1_000 ? formatRpShort(amount) : fmtIDRshort(amount, { showSymbol });
  const size = Math.abs(amount);
  const tenths = (unit: number) => Math.round((size * 10) / unit);
  const unit = size < from ? undefined : UNITS[lang].find(([unit]) => tenths(unit) >= 10);
  const figure = unit ? `${String(tenths(unit[0]) / 10).replace('.', ',')}${unit[1]}` : formatNumber(size);
  return (amount < 0 ? '−' : '') + (showSymbol ? 'Rp ' : '') + figure;
}
