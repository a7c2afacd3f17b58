import type { DashboardPromotions } from '@meradin/wire/reports/dashboard';
import { fetchDashboardPromotions } from '../../api/reports/dashboard';
import { useT } from '../../i18n/I18nProvider';
import { fmtNum } from '../../kit/format/money';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { CardRow } from './CardRow';
import { MissedCard } from './MissedCard';
import { RowsCard } from './RowsCard';
import { type CardSource, useCard } from './useCard';

interface PromotionsCardProps {
  source: CardSource;
  onOpen: (() => void) | undefined;
}

const SHOWN = 6;

/** Which offers were given, what they took off, and which nobody wanted. */
export function PromotionsCard({ source, onOpen }: PromotionsCardProps) {
  const t = useT();
  const theme = useThemeOnly();
  const load = useCard<DashboardPromotions>('dashboardPromotions', source, fetchDashboardPromotions);
  const { data } = load;
  if (!data) return <MissedCard title={t('dasbor.promo.title')} load={load} />;
  if (data.rows.length === 0) return null;
  return (
    <RowsCard
      testID="dasbor-promotions"
      title={t('dasbor.promo.title')}
      unit={t('dasbor.promo.given')}
      onOpen={onOpen}
    >
      {data.rows.slice(0, SHOWN).map(({ promotion_id, name, bills_count, discount_minor, limit }, index) => (
        <CardRow
          key={promotion_id}
          name={name}
          {...(limit
            ? { more: t('dasbor.promo.limitTpl', { n: bills_count, used: limit.used, of: limit.of }) }
            : bills_count > 0 && { more: t('dasbor.timesTpl', { n: bills_count }) })}
          {...(bills_count > 0
            ? { value: fmtNum(discount_minor) }
            : { value: t('dasbor.promo.unused'), ink: theme.textMuted })}
          isFirst={index === 0}
        />
      ))}
    </RowsCard>
  );
}
