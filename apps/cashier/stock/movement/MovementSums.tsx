/*
 * Lays out the money of the report as a sum: the opening value, the moves that changed it, the
 * change of prices and the closing value. The price line is the remainder that repricedBy works
 * out, so the rows add up to the total.
 */
import type { StockMovementReport } from '@meradin/wire/reports/stockMovement';
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { MutedText } from '../../kit/text/Text';
import { ReportCard } from '../../reports/cards/ReportCard';
import { SumRow } from '../../reports/cards/SumRow';
import { MARKETPLACE_RELEASE } from '../../shell/releaseSwitches';
import { MOVE_KINDS, repricedBy } from './movementRows';

/** What the goods were worth, and how that came to what they are worth at the end. */
export function MovementSums({ report }: { report: StockMovementReport }) {
  const t = useT();
  const { totals, uncosted_count: uncosted } = report;
  // An opening of 30,000, sales of −6,000 and a closing of 26,000 leave 2,000 here.
  const repriced = repricedBy(report);
  // Parcels leave the shelf, and stand in no report of sales.
  const sold = MARKETPLACE_RELEASE.till ? t('mkord.stock.sold') : t('stockMovement.soldOrUsed');
  // A kind that came to nothing in money gets no row, even where goods moved. Amounts keep their
  // sign, as what left is below zero.
  return (
    <ReportCard title={t('stock.value')}>
      <SumRow label={t('stockMovement.kind.opening')} amount={totals.opening.value_minor} />
      {MOVE_KINDS.map(
        (kind) =>
          totals[kind].value_minor !== 0 && (
            <SumRow
              key={kind}
              label={kind === 'sold' ? sold : t(`stockMovement.kind.${kind}`)}
              amount={totals[kind].value_minor}
            />
          ),
      )}
      {repriced !== 0 && <SumRow label={t('stockMovement.repriced')} amount={repriced} />}
      <SumRow isTotal label={t('stockMovement.kind.closing')} amount={totals.closing.value_minor} />
      {uncosted > 0 && (
        <MutedText style={styles.note}>{t('stockMovement.uncostedTpl', { n: uncosted })}</MutedText>
      )}
    </ReportCard>
  );
}

const styles = StyleSheet.create({ note: { fontSize: 13, lineHeight: 18 } });
