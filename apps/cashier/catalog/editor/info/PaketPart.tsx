import { isPartlyTaxed, ticketHiburan } from '@meradin/domain/bill/ticketHiburan';
import { pickName } from '@meradin/domain/catalog/localizedName';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { PaketContent, PaketRules, PaketTerms } from '@meradin/wire/packs/paketTerms';
import { StyleSheet, View } from 'react-native';
import { useOutlets, useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { FormPart } from '../../../kit/form/FormPart';
import { Note } from '../../../kit/settings/Note';
import { useCatalog } from '../../useCatalog';
import { variantLabel } from '../../variantLabel';
import { changeDraft } from '../editorStore';
import { sizesOf } from '../itemDraft';
import { useDraft } from '../useDraft';
import { CountRow } from './CountRow';
import { TermList } from './TermList';

const USUAL_SESSIONS = 10;

/** What a choice comes to in the terms of a package. The fee stays known while refunds are off. */
function ruleOf(field: string, value: boolean | number | string, fee: number): Partial<PaketRules> {
  const refundBy = (share: number) => (share > 0 ? 'remaining_minus_fee' : 'remaining');
  if (field === 'transfer') return { transfer: value ? 'manager_pin' : 'none' };
  if (field === 'refund') return { refund: value ? refundBy(fee) : 'none' };
  if (field === 'refund_fee_bp') return { refund_fee_bp: Number(value), refund: refundBy(Number(value)) };
  if (field === 'only_here') return { use_scope: value ? 'selling_outlet' : 'any_outlet' };
  return { [field]: value };
}

/** Which services a package pays ahead, how often, and for how long. */
export function PaketPart() {
  const t = useT();
  const locale = useLocale();
  const { knownItemsById, categoriesById } = useCatalog();
  const { paket, categoryId } = useDraft();
  const tax = ticketHiburan(useTillOutlet(), () => categoriesById.values());
  const hasOutlets = useOutlets().length > 1;
  if (!paket) return null;
  const change = (part: Partial<PaketTerms>) => changeDraft({ paket: { ...paket, ...part } });
  const setSessions = (content: PaketContent, sessions: number) =>
    change({
      contents: paket.contents.flatMap((each) =>
        each !== content ? each : sessions > 0 ? { ...each, sessions } : [],
      ),
    });
  const nameOf = (id: string) => {
    const item = knownItemsById.get(id);
    return item ? pickName(item, locale) : '';
  };
  const asItem = { category_id: categoryId, paket };
  const isPartly = tax && isPartlyTaxed(tax, { item: asItem, itemOf: (id) => knownItemsById.get(id) });
  const { rules } = paket;
  const mayRefund = rules.refund !== 'none';
  const fee = rules.refund_fee_bp ?? 0;
  // Of weighed work nobody knows how much one session is.
  const others = [...knownItemsById.values()].filter(
    ({ id, kind, price_basis }) =>
      kind === 'service' && price_basis !== 'per_kg' && !paket.contents.some(({ item_id }) => item_id === id),
  );
  return (
    <>
      <FormPart label={t('ahead.contents')} hint={t('ahead.contentsHint')}>
        {paket.contents.map((content) => (
          <View key={content.item_id}>
            <CountRow
              label={nameOf(content.item_id)}
              count={content.sessions}
              max={500}
              onChange={(sessions) => setSessions(content, sessions)}
            />
            <SizeChips
              item={knownItemsById.get(content.item_id)}
              value={content.variant_id || null}
              onChange={(variant_id) =>
                change({
                  contents: paket.contents.map((each) => (each === content ? { ...each, variant_id } : each)),
                })
              }
            />
          </View>
        ))}
        {isPartly && <Note tone="gold">{t('ahead.partlyTaxed')}</Note>}
        <View style={styles.chips}>
          {others.map(({ id }) => (
            <SelectChip
              key={id}
              label={nameOf(id)}
              selected={false}
              onPress={() =>
                change({ contents: [...paket.contents, { item_id: id, sessions: USUAL_SESSIONS }] })
              }
            />
          ))}
        </View>
      </FormPart>
      <CountRow
        label={t('ahead.months')}
        hint={t('ahead.monthsHint')}
        count={paket.valid_months ?? 0}
        max={60}
        onChange={(months) => change({ valid_months: months || null })}
      />
      <TermList
        terms={[
          { field: 'transfer', type: 'toggle' },
          { field: 'refund', type: 'toggle' },
          ...(mayRefund ? [{ field: 'refund_fee_bp', type: 'percent', kept: 100 } as const] : []),
          { field: 'max_per_visit', type: 'count', max: 100, unit: 'ahead.some.sessions', none: 'ahead.any' },
          { field: 'addons_charged', type: 'toggle' },
          ...(hasOutlets ? [{ field: 'only_here', type: 'toggle' } as const] : []),
        ]}
        values={{
          transfer: rules.transfer !== 'none',
          refund: mayRefund,
          refund_fee_bp: fee,
          max_per_visit: rules.max_per_visit ?? 0,
          addons_charged: rules.addons_charged !== false,
          only_here: rules.use_scope === 'selling_outlet',
        }}
        onChange={(field, value) => change({ rules: { ...rules, ...ruleOf(field, value, fee) } })}
      />
    </>
  );
}

/** Its sessions are good for any size of the service, or for one. */
function SizeChips(props: {
  item: CatalogItem | undefined;
  value: string | null;
  onChange: (sizeId: string | null) => void;
}) {
  const t = useT();
  const locale = useLocale();
  const sizes = sizesOf(props.item);
  if (sizes.length === 0) return null;
  const choices = [
    { id: null, label: t('ahead.anySize') },
    ...sizes.map((size, at) => ({ id: size.id, label: variantLabel(size, at, { locale }) })),
  ];
  return (
    <View style={[styles.chips, styles.sizes]}>
      {choices.map(({ id, label }) => (
        <SelectChip
          key={id ?? ''}
          label={label}
          selected={id === props.value}
          onPress={() => props.onChange(id)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  sizes: { marginBottom: 12 },
});
