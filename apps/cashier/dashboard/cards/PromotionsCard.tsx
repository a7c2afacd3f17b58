/*
 * Draws the promotions of the chosen days as rows, each with the bills it was given on and what it
 * took off. The figures come through useCard, while names in other languages come from the list of
 * usePromotions, matched by id. Without figures the card is left to MissedCard, and an answer
 * without rows draws nothing.
 */
import type { DashboardPromotions, PromotionUse } from '@meradin/wire/reports/dashboard';
import { usePromotions } from '../../api/promo/promotions';
import { fetchDashboardPromotions } from '../../api/reports/dashboard';
import { useLocale, useT } from '../../i18n/I18nProvider';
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

/**
 * Which six are shown is up to the order of the answer, since nothing is sorted here; the rest get
 * no line of their own.
 */
const SHOWN = 6;

/** Which offers were given, what they took off, and which nobody wanted. */
export function PromotionsCard({ source, onOpen }: PromotionsCardProps) {
  const t = useT();
  const theme = useThemeOnly();
  const load = useCard<DashboardPromotions>('dashboardPromotions', source, fetchDashboardPromotions);
  const { data } = load;
  const offers = usePromotions();
  const locale = useLocale();
  /** What the owner calls it, which is Indonesian, unless it has a name in the language of the screen. */
  const nameOf = ({ promotion_id, name }: PromotionUse) =>
    (locale !== 'id-ID' && offers.find(({ id }) => id === promotion_id)?.name_localized[locale]) || name;
  if (!data) return <MissedCard title={t('dasbor.promo.title')} load={load} />;
  if (data.rows.length === 0) return null;
  return (
    <RowsCard
      testID="dasbor-promotions"
      title={t('dasbor.promo.title')}
      unit={t('dasbor.promo.given')}
      onOpen={onOpen}
    >
      {data.rows.slice(0, SHOWN).map((row, index) => {
        // An offer with a limit has its second line even at 0 bills, so that its use can be read
        // beside the word for unused. With neither limit nor bills the spread gets false, which
        // adds no prop, and the second line is missing.
        const { promotion_id, bills_count, discount_minor, limit } = row;
        return (
          <CardRow
            key={promotion_id}
            name={nameOf(row)}
            {...(limit
              ? { more: t('dasbor.promo.limitTpl', { n: bills_count, used: limit.used, of: limit.of }) }
              : bills_count > 0 && { more: t('dasbor.timesTpl', { n: bills_count }) })}
            {...(bills_count > 0
              ? { value: fmtNum(discount_minor) }
              : { value: t('dasbor.promo.unused'), ink: theme.textMuted })}
            isFirst={index === 0}
          />
        );
      })}
    </RowsCard>
  );
}
