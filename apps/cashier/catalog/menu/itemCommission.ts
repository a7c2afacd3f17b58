import { commissionResolve, commissionSettingsAt, pays } from '@meradin/domain/commission/commissionRules';
import { lineClassOf } from '@meradin/domain/service/lineClass';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { OutletCommission } from '@meradin/wire/service/commission';
import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import { percentOfBp } from '../../kit/format/percent';

type Sold = Pick<CatalogItem, 'id' | 'kind' | 'revenue_class' | 'staff_mode'>;

/** "komisi 40%, 1 khusus": what whoever does it gets today. Empty for what nobody ever earns by. */
export function itemCommission(
  item: Sold,
  { history, today }: Pick<OutletCommission, 'history' | 'today'>,
  t: Translate,
): string {
  const kind = lineClassOf(item);
  const rules = commissionSettingsAt(history.settings, today);
  const isGoods = kind === 'goods';
  if ((kind !== 'service' && !isGoods) || (isGoods && !pays(rules?.goods_kind))) return '';
  const ruleOf = (staffId: string) =>
    commissionResolve(history.rates, rules, staffId, item.id, isGoods, today);
  const { kind: paid, value } = ruleOf('');
  const people = new Set(history.rates.flatMap(({ staff_id }) => staff_id ?? []));
  const own = [...people].filter((id) => ['pair', 'staff'].includes(ruleOf(id).source)).length;
  if (!paid && own === 0) return rules ? t('deal.row.none') : '';
  return [
    paid && t('deal.row.rateTpl', { rate: paid === 'percent' ? percentOfBp(value) : fmtIDR(value) }),
    own > 0 && t('deal.row.ownTpl', { n: own }),
  ]
    .filter(Boolean)
    .join(', ');
}
