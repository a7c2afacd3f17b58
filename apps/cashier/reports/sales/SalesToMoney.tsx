import type { SalesSummary } from '@meradin/wire/reports/salesReports';
import { View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SumRow } from '../cards/SumRow';
import { salesToMoney } from './salesFigures';

/** Why the money that came in isn't what was sold; nothing where it is. */
export function SalesToMoney({ summary }: { summary: SalesSummary }) {
  const t = useT();
  const lines = salesToMoney(summary);
  if (lines.length === 0) return null;
  return (
    <View>
      {lines.map(([textKey, amount]) => (
        <SumRow key={textKey} label={t(textKey)} amount={amount} />
      ))}
    </View>
  );
}
