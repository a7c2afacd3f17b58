/*
 * Lets the taxes and the service charge of an item be switched on or off, and previews what a
 * guest pays in the end. The outlet decides which switches there are; their values live in the
 * draft, and each change goes back there through changeDraft. PricePreview computes its totals
 * from that same draft, so it follows each switch and the price as they change. With neither a tax
 * nor a service charge at the outlet, nothing is shown.
 */
import { percentBp } from '@meradin/domain/bill/outletCharges';
import { activeHiburanConfig } from '@meradin/domain/bill/ticketHiburan';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { taxCodeLabel } from '../../../i18n/taxLabels';
import { FormPart } from '../../../kit/form/FormPart';
import { fmtIDR, fmtNum } from '../../../kit/format/money';
import { percentOfBp } from '../../../kit/format/percent';
import { Segmented } from '../../../kit/settings/Segmented';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { MutedText, SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useCatalog } from '../../useCatalog';
import { changeDraft, editorVertical } from '../editorStore';
import { sizesOf } from '../itemDraft';
import { useDraft, useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { priceBreakdown } from './priceBreakdown';
import { bearsTax, type Tax, taxesOf, withTax } from './taxBasis';
import { useTaxBasis } from './useTaxBasis';

/**
 * The values the draft's taxInclusiveMode can be given here, in the order of the segments. Each
 * also completes a translation key, so a new one needs its text.
 */
const MODES = ['inherit', 'inclusive', 'exclusive'] as const;

/**
 * The code under which this tax is found in the breakdown's taxByCode and labelled in the preview.
 */
const HIBURAN = 'PAJAK_HIBURAN';

/**
 * The rate is in basis points: 1100 stands for 11 percent.
 */
const taxText = ({ label, bp }: Tax) => `${label} ${percentOfBp(bp)}`;

/** Which taxes the item bears, and whether its price holds them already. */
export function TaxPart() {
  const t = useEditorText();
  const draft = useDraft();
  const outlet = useTillOutlet();
  const taxes = taxesOf(outlet, editorVertical());
  const service = percentBp(outlet?.default_service_charge_pct);
  // Hiburan can be active while `taxes` is empty. The mode and the preview are then still shown,
  // though no switch is drawn for it.
  const isTaxed = taxes.length > 0 || activeHiburanConfig(outlet) !== null;
  // One element for two places: inside the tax section where there are taxes, or on its own where
  // there is just a service charge.
  const preview = <PricePreview taxes={taxes} service={service} />;
  return (
    <>
      {!isTaxed && service > 0 && preview}
      {isTaxed && (
        <FormPart label={t('catalogItemEditor.tax.title')} more={preview}>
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
          value={bearsTax(tax, draft, outlet)}
          onChange={(on) => changeDraft(withTax(tax, on, draft, outlet))}
        />
      ))}
      {service > 0 && (
        <ToggleRow
          label={t('catalogItemEditor.tax.serviceTpl', { rate: percentOfBp(service) })}
          value={draft.applyServiceCharge}
          onChange={(applyServiceCharge) => changeDraft({ applyServiceCharge })}
          last
        />
      )}
    </>
  );
}

/** What the guest reads on the receipt for one of them. */
function PricePreview({ taxes, service }: { taxes: readonly Tax[]; service: number }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const { draft, item, copyOf } = useOpenItem();
  const outlet = useTillOutlet();
  const basis = useTaxBasis();
  const menu = useCatalog();
  // No preview while the tax basis isn't known, without a price, or for an item with sizes, which
  // has no single price to break down. For a new copy the sizes are those of its source.
  if (!basis.known || draft.priceMinor === 0 || sizesOf(item ?? copyOf).length > 0) return null;
  const totals = priceBreakdown(draft.priceMinor, draft, basis.inclusive, outlet, menu);
  // A tax the item bears is normally listed even if it comes to 0. Once hiburan is above 0, such a
  // tax needs an amount of its own: with hiburan at 5.000 and another tax at 0, just the hiburan
  // line remains.
  const hiburan = totals.taxByCode.get(HIBURAN) ?? 0;
  // What entertains usually bears no PPN beside it.
  const borne = [
    ...taxes
      .filter((tax) => bearsTax(tax, draft, outlet) && (hiburan === 0 || totals.taxByCode.get(tax.code)))
      .map((tax) => ({ label: taxText(tax), amount: totals.taxByCode.get(tax.code) ?? 0 })),
    ...(hiburan > 0 ? [{ label: taxCodeLabel(HIBURAN, t), amount: hiburan }] : []),
  ];
  // Looks at the taxes alone. An item with nothing but a service charge reads as untaxed, yet
  // still gets its base and service lines below.
  const kind = borne.length === 0 ? 'noTax' : basis.inclusive ? 'incl' : 'excl';
  // The service charge comes after the taxes. If this list is empty the base line is dropped as
  // well, as it would only repeat the total.
  const parts = [
    ...borne,
    ...(totals.serviceCharge > 0
      ? [
          {
            label: t('catalogItemEditor.tax.serviceTpl', { rate: percentOfBp(service) }),
            amount: totals.serviceCharge,
          },
        ]
      : []),
  ];
  return (
    <View style={[styles.preview, { backgroundColor: theme.chip }]}>
      <View style={styles.row}>
        <View style={styles.texts}>
          <Text style={styles.label}>{t('catalogItemEditor.pricePreview.label')}</Text>
          <MutedText style={styles.part}>{t(`catalogItemEditor.pricePreview.${kind}`)}</MutedText>
        </View>
        <Text style={styles.amount}>{fmtIDR(totals.total)}</Text>
      </View>
      {parts.length > 0 &&
        [{ label: t('catalogItemEditor.pricePreview.base'), amount: totals.subtotal }, ...parts].map(
          ({ label, amount }) => (
            <View key={label} style={styles.row}>
              <SubText style={[styles.texts, styles.part]}>{label}</SubText>
              <SubText style={[styles.part, styles.figure]}>{fmtNum(amount)}</SubText>
            </View>
          ),
        )}
    </View>
  );
}

const styles = StyleSheet.create({
  preview: { gap: 4, paddingVertical: 10, paddingHorizontal: 14, borderRadius: 14 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  part: { fontSize: 13, lineHeight: 18 },
  figure: { fontVariant: ['tabular-nums'] },
  amount: { fontSize: 18, lineHeight: 24, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
