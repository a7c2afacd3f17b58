import { percentBp } from '@meradin/domain/bill/outletCharges';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { FormPart } from '../../../kit/form/FormPart';
import { fmtIDR } from '../../../kit/format/money';
import { Segmented } from '../../../kit/settings/Segmented';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { changeDraft, editorVertical } from '../editorStore';
import { sizesOf } from '../itemDraft';
import { useDraft, useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { priceWithTaxes, type Tax, taxesOf } from './taxBasis';
import { useTaxBasis } from './useTaxBasis';

const MODES = ['inherit', 'inclusive', 'exclusive'] as const;

/** "11%", "2,5%". */
export const formatPctLabel = (bp: number) => `${String(bp / 100).replace('.', ',')}%`;
const taxText = ({ label, bp }: Tax) => `${label} ${formatPctLabel(bp)}`;

/** Which taxes the item bears, and whether its price holds them already. */
export function TaxPart() {
  const t = useEditorText();
  const draft = useDraft();
  const outlet = useTillOutlet();
  const taxes = taxesOf(outlet, editorVertical());
  const service = percentBp(outlet?.default_service_charge_pct);
  return (
    <>
      {taxes.length > 0 && (
        <FormPart label={t('catalogItemEditor.tax.title')} more={<PricePreview taxes={taxes} />}>
          <Segmented
            full
            options={MODES.map((id) => ({ id, label: t(`catalogItemEditor.tax.${id}`) }))}
            value={draft.taxInclusiveMode}
            onChange={(taxInclusiveMode) => changeDraft({ taxInclusiveMode })}
          />
        </FormPart>
      )}
      {taxes.map((tax) => (
        <ToggleRow
          key={tax.label}
          label={taxText(tax)}
          value={draft[tax.flag]}
          onChange={(on) => changeDraft({ [tax.flag]: on })}
        />
      ))}
      {service > 0 && (
        <ToggleRow
          label={t('catalogItemEditor.tax.serviceTpl', { rate: formatPctLabel(service) })}
          value={draft.applyServiceCharge}
          onChange={(applyServiceCharge) => changeDraft({ applyServiceCharge })}
          last
        />
      )}
    </>
  );
}

/** What the guest reads on the receipt for one of them. */
function PricePreview({ taxes }: { taxes: readonly Tax[] }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const { draft, item } = useOpenItem();
  const basis = useTaxBasis();
  if (!basis.known || draft.priceMinor === 0 || sizesOf(item).length > 0) return null;
  const parts = taxes.filter(({ flag }) => draft[flag]).map(taxText);
  const kind = parts.length === 0 ? 'noTax' : basis.inclusive ? 'incl' : 'excl';
  return (
    <View style={[styles.preview, { backgroundColor: theme.chip }]}>
      <View style={styles.texts}>
        <Text style={styles.label}>{t('catalogItemEditor.pricePreview.label')}</Text>
        <Text style={[styles.taxes, { color: theme.textMuted }]}>
          {t(`catalogItemEditor.pricePreview.${kind}`, { parts: parts.join(' + ') })}
        </Text>
      </View>
      <Text style={styles.amount}>{fmtIDR(priceWithTaxes(draft.priceMinor, basis))}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  preview: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 10,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  texts: { flex: 1 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  taxes: { fontSize: 13, lineHeight: 18 },
  amount: { fontSize: 18, lineHeight: 24, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
