/*
 * Draws a sale on the screen as a paper slip, from the stored receipt and the business's cached
 * receipt settings. Helpers such as receiptCharges, taxRows and paidOn work out the rows; the
 * component puts them in order, formats the amounts and sets dashed rules between the blocks. The
 * settings decide whether address, table and cashier appear. It keeps no state and changes
 * nothing.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import { getCachedReceiptConfig } from '../api/payment/receiptConfig';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { clockAt, onOutletWall } from '../kit/format/clock';
import { fmtNum } from '../kit/format/money';
import { Text } from '../kit/text/Text';
import { calledAs } from './calledAs';
import { goodsRows } from './goodsRows';
import { memberRows } from './memberRows';
import { receiptCharges } from './receiptCharges';
import { lineAmount, lineDetails, lineRate, lineTitle } from './receiptLine';
import type { ReceiptSnapshot } from './receiptSnapshot';
import { taxRows } from './taxRows';
import { paidOn, withDebtor } from './tenders';
import type { PaymentMethods } from './usePaymentMethods';

/** Paper is white in the dark, too. */
const PAPER = { ground: '#FFFFFF', ink: '#0F172A', second: '#5B6B82', rule: '#CBD5E1' };

/** The receipt as the guest gets it: what the business leaves out on paper is missing here, too. */
export function ReceiptPreview(props: {
  receipt: ReceiptSnapshot;
  number: string;
  labelOf: PaymentMethods['labelOf'];
}) {
  const t = useT();
  const lang = useCurrentLang();
  const locale = langToLocale(lang);
  const { receipt, labelOf } = props;
  // Read from the cache on each render, so the layout follows the settings cached at that moment,
  // while names and sums come from the receipt.
  const brand = getCachedReceiptConfig();
  // Empty pieces are dropped before joining, so a missing phone number leaves no blank line. If
  // nothing remains the string is empty, and the block isn't drawn at all.
  const heading = [
    brand.titleLine,
    ...(brand.showOutletAddress ? [receipt.outletAddress, receipt.outletPhone] : []),
    brand.npwp && `NPWP ${brand.npwp}`,
  ]
    .filter(Boolean)
    .join('\n');
  // Falsy when the setting is off or there is no code. The same place on the slip then shows the
  // customer's name, or stays blank if there is none.
  const tableCode = brand.showTableNumber && receipt.tableCode;
  // The first text that isn't empty wins. This needs `||`, as `??` would stop at an empty string,
  // and a setting of nothing but spaces is trimmed to one.
  const thanks = receipt.footerNote || brand.footerThankYou.trim() || t('slip.thanks');
  // toLocaleDateString without a time zone reads the device's own, hence the step through
  // `onOutletWall` before it.
  const day = onOutletWall(receipt.closedAt).toLocaleDateString(locale, {
    day: 'numeric',
    month: 'short',
    year: 'numeric',
  });
  // `as const` keeps the pair a tuple of text and number. Without it both places would widen to
  // `string | number`, and `fmtNum(amount)` below wouldn't type-check.
  const sums = [
    [t('totals.subtotal'), receipt.subtotal] as const,
    ...receiptCharges(receipt, { ...brand, lang }),
  ];
  // These taxes are listed under the total and not among the sums above it; amounts of zero are
  // left out.
  const { within } = taxRows(receipt.taxLines, { ...brand, lang });
  // A row prints `tendered` before `amount`: where 100,000 was handed over towards 80,000, it
  // reads 100,000. `back` gets a row of its own only when it is above zero.
  const paid = paidOn(receipt);
  const npwpd = receipt.npwpd && `NPWPD ${receipt.npwpd}`;
  // The amounts in these rows are printed as they come, without `fmtNum`. An empty list also drops
  // the rule above it.
  const forMember = memberRows(receipt.member, t);
  const called = calledAs(receipt, props.number, t);

  // Rows keyed by their own text have to differ within their list. Where a text may occur twice,
  // the place in the list is the key, which holds because the lists no longer change.
  return (
    <View style={styles.paper}>
      <Text style={styles.shop}>{receipt.tenantName}</Text>
      {heading !== '' && <Print centred>{heading}</Print>}
      <Rule />
      <Row
        left={t('paysheet.paper.numberTpl', { number: props.number })}
        right={`${day} ${clockAt(receipt.closedAt, locale)}`}
      />
      {called !== '' && <Print>{called}</Print>}
      <Row
        left={tableCode ? t('sellCart.tableTpl', { code: tableCode }) : (receipt.orderCustomerName ?? '')}
        right={brand.showCashierName ? t('paysheet.paper.cashierTpl', { name: receipt.cashierName }) : ''}
      />
      {goodsRows(receipt.goods, t).map((row) => (
        <Print key={row}>{row}</Print>
      ))}
      {receipt.delivery &&
        Object.entries(receipt.delivery).map(([field, told]) => told && <Print key={field}>{told}</Print>)}
      <Rule />
      {receipt.lines.map((line, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: what was paid doesn't change any more
        <View key={at}>
          <Row
            left={Object.values(lineTitle(line, locale)).join(' ')}
            right={lineAmount(line)}
            style={line.is_bundle_child && styles.detail}
          />
          {[...lineRate(line), ...(line.modifiers ?? []), ...lineDetails(line, t, locale), line.note]
            .filter(Boolean)
            .map((detail, nth) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: an option may have been chosen twice
              <Print key={nth} style={styles.detail}>
                {detail}
              </Print>
            ))}
        </View>
      ))}
      <Rule />
      {sums.map(([label, amount], at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two offers may have one name
        <Row key={at} left={label} right={fmtNum(amount)} />
      ))}
      <Row left={t('totals.total')} right={fmtNum(receipt.total)} style={styles.total} />
      {within.map(
        ([label, amount]) => amount !== 0 && <Row key={label} left={label} right={fmtNum(amount)} />,
      )}
      {npwpd && <Print>{npwpd}</Print>}
      <Rule />
      {paid.rows.map((tender, at) => (
        <Row
          // biome-ignore lint/suspicious/noArrayIndexKey: as above
          key={at}
          left={
            tender.deposit
              ? t('slip.paidAhead')
              : withDebtor(labelOf(tender.method, tender.name), tender, receipt)
          }
          right={fmtNum(tender.tendered ?? tender.amount)}
        />
      ))}
      {paid.back > 0 && <Row left={t('paysheet.change')} right={fmtNum(paid.back)} />}
      {forMember.length > 0 && <Rule />}
      {forMember.map(([label, amount]) => (
        <Row key={label} left={label} right={amount} />
      ))}
      {receipt.notes && receipt.notes.length > 0 && <Rule />}
      {receipt.notes?.map((note) => (
        <Print key={note}>{note}</Print>
      ))}
      <Rule />
      <Print centred>{[thanks, ...brand.footerExtraLines].join('\n')}</Print>
    </View>
  );
}

/**
 * Sets the type for the lines of the slip. The caller's style comes last, so `detail` and `total`
 * can override colour and size.
 */
function Print(props: { children: ReactNode; centred?: boolean; style?: StyleProp<TextStyle> }) {
  return <Text style={[styles.print, props.centred && styles.centred, props.style]}>{props.children}</Text>;
}

/**
 * Only the left side may shrink, so a long name wraps and the amount keeps its width. The style
 * goes to both sides, which makes the total larger in label and figure alike.
 */
const Row = (props: { left: string; right: string; style?: StyleProp<TextStyle> }) => (
  <View style={styles.row}>
    <Print style={[styles.left, props.style]}>{props.left}</Print>
    <Print style={props.style}>{props.right}</Print>
  </View>
);

const Rule = () => <View style={styles.rule} />;

/**
 * Letter spacing is absolute: -0.39 is 3% of the size 13. `total` keeps that value at size 17,
 * since it replaces only size and line height.
 */
const styles = StyleSheet.create({
  paper: {
    paddingHorizontal: 20,
    paddingTop: 22,
    paddingBottom: 24,
    backgroundColor: PAPER.ground,
    boxShadow: '0px 2px 10px rgba(15,23,42,0.08)',
  },
  shop: { fontSize: 17, lineHeight: 24, fontWeight: '700', textAlign: 'center', color: PAPER.ink },
  print: {
    fontFamily: 'JetBrainsMono_500Medium',
    fontSize: 13,
    lineHeight: 18.5,
    letterSpacing: -0.39,
    color: PAPER.ink,
  },
  centred: { textAlign: 'center' },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  left: { flexShrink: 1 },
  detail: { paddingLeft: 14, color: PAPER.second },
  total: { fontSize: 17, lineHeight: 26 },
  rule: { marginVertical: 9, borderTopWidth: 1, borderStyle: 'dashed', borderColor: PAPER.rule },
});
