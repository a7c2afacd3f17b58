/*
 * Shows four tiles: guests, transactions, the average, and a last one that depends on the costs.
 * The first three, and the items sold, are read from the summary and compared through one helper;
 * the profit has its own value and its own words.
 */
import type { DashboardFigures } from '@meradin/wire/reports/dashboard';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { compareFigure, figureOf } from '../reports/sales/comparison';
import { nothingCosted, partlyCosted } from '../reports/sales/salesFigures';
import { FigureTile } from './FigureTile';

/** How many came, what each of them left, and what remains of it. */
export function FigureTiles(props: { figures: DashboardFigures; onOpen: (() => void) | undefined }) {
  const t = useT();
  const lang = useCurrentLang();
  const { figures, onOpen } = props;
  const { summary, costs } = figures;
  // The key of the figure does all the work: it names the test id, picks the value and picks the
  // comparison, so the three can't drift apart. Of these four only the average is money.
  const tile = (figure: 'transactions' | 'guests' | 'average' | 'items', label: string) => (
    <FigureTile
      testID={`dasbor-${figure}`}
      label={label}
      value={figureOf(summary, figure)}
      isMoney={figure === 'average'}
      beside={compareFigure(figures, figure, lang, t)}
      onOpen={onOpen}
    />
  );
  // Without any costs a profit would say nothing, so the items sold take its place. Where there
  // are some, the line below the profit tells how far to rely on it, in place of a comparison.
  return (
    <View style={styles.tiles}>
      {tile('guests', t('dasbor.guests'))}
      {tile('transactions', t('ops.reports.kpi.transactions'))}
      {tile('average', t('ops.reports.kpi.averageTicket'))}
      {nothingCosted(costs) ? (
        tile('items', t('ops.reports.kpi.itemsSold'))
      ) : (
        <FigureTile
          testID="dasbor-profit"
          label={t('ops.reports.margin.grossProfit')}
          value={costs.gross_profit_minor}
          isMoney
          beside={{ text: t(partlyCosted(costs) ? 'dasbor.profitPart' : 'dasbor.profitGuess'), tone: 'flat' }}
          onOpen={onOpen}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
});
