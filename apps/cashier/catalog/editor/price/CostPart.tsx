import { editorMargin, netPrice } from '@meradin/domain/catalog/margin';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang } from '../../../i18n/I18nProvider';
import { FormPart } from '../../../kit/form/FormPart';
import { fmtIDR } from '../../../kit/format/money';
import { formatPercent1 } from '../../../kit/format/percent';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { weighedUnitOf } from '../../../order/weighedUnitOf';
import { useCostAccess } from '../../costAccess';
import { changeDraft } from '../editorStore';
import { sizesOf } from '../itemDraft';
import { useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { useTaxBasis } from './useTaxBasis';

/** What one costs the business, and what is left of its price. */
export function CostPart() {
  const t = useEditorText();
  const { draft, item } = useOpenItem();
  const access = useCostAccess();
  // Each size has a cost of its own.
  if (!access.visible || item?.cost_hidden || sizesOf(item).length > 0) return null;
  const unit = weighedUnitOf({ kind: draft.kind, weight_unit_label: draft.weightUnitLabel });
  const title = unit ? t('weighKind.costTpl', { unit }) : t('phone.itemEditor.price.cost');
  return (
    <FormPart label={title} hint={t('catalogItemEditor.field.costHint')} more={<Margin />}>
      <PadAmountTile
        title={title}
        subtitle={draft.name['id-ID']}
        value={String(draft.costMinor || '')}
        onChange={(digits) => changeDraft({ costMinor: Number(digits) || 0 })}
        disabled={!access.editable}
      />
    </FormPart>
  );
}

function Margin() {
  const t = useEditorText();
  const theme = useThemeOnly();
  const lang = useCurrentLang();
  const { draft } = useOpenItem();
  const net = netPrice(draft.priceMinor, useTaxBasis());
  const margin = net === null ? null : editorMargin(net, draft.costMinor);
  if (!margin) return null;
  const tone = margin.profitMinor < 0 ? theme.tonesRose : theme.tonesGreen;
  return (
    <View style={[styles.margin, { backgroundColor: tone.bg }]}>
      <Text style={[styles.label, { color: tone.fg }]}>{t('phone.itemEditor.price.profitLabel')}</Text>
      <Text style={[styles.figure, { color: tone.fg }]}>
        {fmtIDR(margin.profitMinor)} · {formatPercent1(margin.pct, lang)}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  margin: { flexDirection: 'row', gap: 12, paddingVertical: 12, paddingHorizontal: 14, borderRadius: 14 },
  label: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  figure: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
