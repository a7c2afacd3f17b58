import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { DashboardAttention } from '@meradin/wire/reports/dashboard';
import type { Translate } from '../i18n/translate';
import { fmtIDR } from '../kit/format/money';
import { countNeedingAttention } from '../kit/format/orderAge';
import { formatBusinessDate } from '../shift/shiftAge';
import { VARIANCE_ALERT_MINOR } from '../shift/varianceTone';

export interface AttentionItem {
  key: string;
  tone: 'danger' | 'warn';
  text: string;
  /** The view where it is dealt with. */
  view?: 'sinkron' | 'shift' | 'pesanan-aktif' | 'stok';
}

interface Situation {
  attention: DashboardAttention;
  /** Sales that only this till knows of. */
  unsent: number;
  now: number;
  locale: string;
  /** Of several outlets, each is named. */
  isOfAll: boolean;
}

/** What somebody has to look after, the most pressing first. */
export function attentionItems(situation: Situation, t: Translate): AttentionItem[] {
  const { attention, unsent, now, locale } = situation;
  const at = (outlet: string, text: string) => (situation.isOfAll ? `${outlet}: ${text}` : text);
  const { stock, open_bills, forgotten_shifts, last_closes } = attention;
  const late = countNeedingAttention(open_bills, now);
  const [first] = stock.rows;
  const items: (AttentionItem | false)[] = [
    ...forgotten_shifts.map((shift) => ({
      key: `shift-${shift.outlet_id}`,
      tone: 'danger' as const,
      text: at(
        shift.outlet_name,
        t('dasbor.attn.shiftTpl', { day: formatBusinessDate(shift.opened_at, locale) }),
      ),
      view: 'shift' as const,
    })),
    ...last_closes
      .filter(({ variance_minor }) => variance_minor !== 0)
      .map(({ outlet_id, outlet_name, variance_minor }) => ({
        key: `drawer-${outlet_id}`,
        tone: Math.abs(variance_minor) >= VARIANCE_ALERT_MINOR ? ('danger' as const) : ('warn' as const),
        text: at(
          outlet_name,
          t(variance_minor < 0 ? 'dasbor.attn.shortTpl' : 'dasbor.attn.overTpl', {
            amount: fmtIDR(Math.abs(variance_minor)),
          }),
        ),
      })),
    unsent > 0 && {
      key: 'unsent',
      tone: 'warn',
      text: t('dasbor.attn.unsentTpl', { count: unsent }),
      view: 'sinkron',
    },
    late > 0 && {
      key: 'late',
      tone: 'warn',
      text: t('dasbor.attn.lateTpl', { count: late }),
      view: 'pesanan-aktif',
    },
    stock.negative > 0 && {
      key: 'neg',
      tone: 'danger',
      text:
        stock.negative === 1 && first
          ? t('dasbor.attn.negOneTpl', { name: pickLocalized(first.name_localized, locale, first.item_name) })
          : t('dasbor.attn.negTpl', { count: stock.negative }),
      view: 'stok',
    },
    stock.out > 0 && {
      key: 'out',
      tone: 'danger',
      text: t('dasbor.attn.outTpl', { count: stock.out }),
      view: 'stok',
    },
    stock.low > 0 && {
      key: 'low',
      tone: 'warn',
      text: t('dasbor.attn.lowTpl', { count: stock.low }),
      view: 'stok',
    },
  ];
  return items.filter((item) => item !== false);
}
