/*
 * Shows a programme's rates in three rows, each reduced to one number that can be changed. The
 * controls come from the caller: amount draws an editor in the row, and onMinimum is called on a
 * press. Each save passes onSave just the one rate that changed. The first two rows also explain
 * what a typed value would mean together with the other rate as it stands.
 */
import type { LoyaltyProgram, LoyaltyRates } from '@meradin/wire/customers/points';
import type { ReactNode } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtCount } from '../../kit/format/count';
import { fmtIDR } from '../../kit/format/money';
import { SettingsRow } from '../../kit/settings/SettingsRow';

/** What earns a point, what it pays, and how many can be taken at once. */
export function PointRates(props: {
  program: LoyaltyProgram;
  /**
   * about is given the value being typed, so its sentence can follow the digits before anything is
   * saved.
   */
  amount: (
    title: string,
    value: number,
    save: (value: number) => void,
    more: { about: (value: number) => string },
  ) => ReactNode;
  onMinimum: (title: string, value: number, save: (value: number) => void) => void;
  onSave: (rates: LoyaltyRates) => void;
}) {
  const t = useT();
  const { program, amount, onSave } = props;
  const { earn_rate, redeem_rate, min_redemption_points: minimum } = program;
  // Brought down to a single point: 50,000 for 5 points becomes 10,000.
  const spent = Math.round(earn_rate.per_amount / earn_rate.points);
  // Rounded down, so the worth shown is never more than the stored rate: 1,000 for 3 points shows
  // 333.
  const worth = Math.floor(redeem_rate.discount_amount / redeem_rate.points);
  // The parameters hide the constants of the same name, so each row can pass one typed value and
  // one current one.
  const givesBack = (spent: number, worth: number) =>
    t('memberMoney.givesBackTpl', { spent: fmtIDR(spent), worth: fmtIDR(worth) });
  const least = t('memberMoney.pointsMinimum');
  // A minimum of 0 reads as no limit, not as "0 points".
  const shown = minimum > 0 ? t('points.countTpl', { n: fmtCount(minimum) }) : t('memberMoney.noLimit');
  return (
    <>
      <SettingsRow label={t('memberMoney.perPoint')} controlEnd>
        {amount(t('memberMoney.perPoint'), spent, (per_idr) => onSave({ per_idr }), {
          about: (typed) => givesBack(typed, worth),
        })}
      </SettingsRow>
      <SettingsRow label={t('memberMoney.pointValue')} controlEnd>
        {amount(t('memberMoney.pointValue'), worth, (idr_per_point) => onSave({ idr_per_point }), {
          about: (typed) => givesBack(spent, typed),
        })}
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
