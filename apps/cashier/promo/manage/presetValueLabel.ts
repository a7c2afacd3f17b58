import type { DiscountPreset } from '@meradin/wire/promo/discountPresets';
import { fmtIDR } from '../../kit/format/money';

/** "12.5" is 12,5%. */
export const presetValueLabel = ({ kind, value }: Pick<DiscountPreset, 'kind' | 'value'>): string =>
  kind === 'percent' ? `${value.replace('.', ',')}%` : fmtIDR(Number(value) || 0);
