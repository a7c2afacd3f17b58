import type { LoyaltyProgram, LoyaltyRates } from '@meradin/wire/customers/points';
import type { ReactNode } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtCount } from '../../kit/format/count';
import { SettingsRow } from '../../kit/settings/SettingsRow';

/** What earns a point, what it pays, and how many can be taken at once. */
export function PointRates(props: {
  program: LoyaltyProgram;
  amount: (title: string, value: number, save: (value: number) => void) => ReactNode;
  onMinimum: (title: string, value: number, save: (value: number) => void) => void;
  onSave: (rates: LoyaltyRates) => void;
}) {
  const t = useT();
  const { program, amount, onSave } = props;
  const { earn_rate, redeem_rate, min_redemption_points: minimum } = program;
  const least = t('memberMoney.pointsMinimum');
  const shown = minimum > 0 ? t('points.countTpl', { n: fmtCount(minimum) }) : t('memberMoney.noLimit');
  return (
    <>
      <SettingsRow label={t('memberMoney.perPoint')} controlEnd>
        {amount(t('memberMoney.perPoint'), Math.round(earn_rate.per_amount / earn_rate.points), (per_idr) =>
          onSave({ per_idr }),
        )}
      </SettingsRow>
      <SettingsRow label={t('memberMoney.pointValue')} controlEnd>
        {amount(
          t('memberMoney.pointValue'),
          Math.floor(redeem_rate.discount_amount / redeem_rate.points),
          (idr_per_point) => onSave({ idr_per_point }),
        )}
      </SettingsRow>
      <SettingsRow label={least} last controlEnd>
        <GhostButton
          accessibilityLabel={`${least} ${shown}`}
          onPress={() =>
            props.onMinimum(least, minimum, (min_redemption_points) => onSave({ min_redemption_points }))
          }
        >
          {shown}
        </GhostButton>
      </SettingsRow>
    </>
  );
}
