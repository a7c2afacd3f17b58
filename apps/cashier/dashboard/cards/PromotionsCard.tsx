import type { DashboardPromotions } from '@meradin/wire/reports/dashboard';
import { fetchDashboardPromotions } from '../../api/reports/dashboard';
import { useT } from '../../i18n/I18nProvider';
import { fmtNum } from '../../kit/format/money';
import { CardRow } from './CardRow';
import { RowsCard } from './RowsCard';
import { type CardSource, useCard } from './useCard';

interface PromotionsCardProps {
  source: CardSource;
  onOpen: (() => void) | undefined;
}

/** Which offers were given, and what they took off. */
export function PromotionsCard({ source, onOpen }: PromotionsCardProps) {
  const t = useT();
  const { data } = useCard<DashboardPromotions>('dashboardPromotions', source, fetchDashboardPromotions);
  if (!data || data.rows.length === 0) return null;
  return (
    <RowsCard
      testID="dasbor-promotions"
      title={t('dasbor.promo.title')}
      unit={t('dasbor.promo.given')}
      onOpen={onOpen}
    >
      {data.rows.map(({ promotion_id, name, bills_count, discount_minor, limit }, index) => (
        <CardRow
          key={promotion_id}
          name={[
            name,
            limit
              ? t('dasbor.promo.limitTpl', { n: bills_count, used: limit.used, of: limit.of })
              : t('dasbor.timesTpl', { n: bills_count }),
          ].join(' · ')}
          value={fmtNum(discount_minor)}
          isFirst={index === 0}
        />
      ))}
    </RowsCard>
  );
}
