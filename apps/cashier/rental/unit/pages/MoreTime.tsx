import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { fmtWall } from '../../../kit/format/clock';
import { fmtNum } from '../../../kit/format/money';
import { I } from '../../../kit/icons/I';
import { bookingAhead } from '../../session/bookingAhead';
import { rentalNow } from '../../session/rentalStore';
import { ChoiceRow } from '../ChoiceRow';
import { closingOf, playsUntil } from '../closing';
import { PartLabel } from '../PageFrame';
import { addsTo, extendChoices, moreTime, packageAgain, type TimeChoice, timeChoices } from '../timePlan';
import { closeUnitPage } from '../unitPage';
import { OtherMinutes, type TypedMinutes } from './OtherMinutes';
import { TimeChip } from './TimeChip';
import type { UnitPageProps } from './unitContext';

/** The package once more, an hour or two, or until the clock says so. */
export function MoreTime(props: UnitPageProps & TypedMinutes & { isBusy: boolean }) {
  const t = useT();
  const locale = useLocale();
  const { outletId, tableId, session, actions, typed, isBusy } = props;
  const booking = bookingAhead(outletId, tableId);
  const now = rentalNow(outletId);
  const clock = (at: number) => fmtWall(at * 1000, session.record.snapshot.utcOffsetMin, locale);
  const freeBy = booking?.until ?? null;
  const closing = closingOf(session);
  const { hourly, again } = extendChoices(session, now);
  const { added, byClock } = timeChoices(session, now, freeBy, closing);
  const bought = packageAgain(session, now, freeBy, closing);
  const more = typed ? moreTime(session, now, typed, freeBy, closing) : null;

  const add = (choice: TimeChoice) => {
    closeUnitPage();
    actions.addTime(session, choice);
  };
  /** What ends the game before the time that is chosen. */
  const warningOf = ({ clashes, isCut }: TimeChoice) =>
    clashes && booking
      ? t('rental.do.time.clashTpl', { time: clock(booking.at) })
      : isCut && closing !== null
        ? t('rental.do.time.closesTpl', { time: clock(closing) })
        : null;
  const priceOf = ({ price }: TimeChoice) => (price === null ? '' : `+${fmtNum(price)}`);
  const chip = (choice: TimeChoice, label: string, below: string) => (
    <TimeChip
      key={label}
      label={label}
      below={below}
      warning={warningOf(choice)}
      clashes={choice.clashes}
      disabled={isBusy}
      onPress={() => add(choice)}
    />
  );
  return (
    <>
      {bought && again && (
        <ChoiceRow
          testID="time-package"
          icon={I.Clock}
          title={t('rental.more.againTpl', { name: again.name })}
          sub={
            again.isOnSale
              ? (warningOf(bought) ?? t('rental.do.untilTpl', { time: clock(bought.end) }))
              : t('rental.more.notSoldTpl', { time: clock(addsTo(session, now)) })
          }
          value={priceOf(bought)}
          disabled={isBusy || !again.isOnSale}
          onPress={() => add(bought)}
        />
      )}
      {hourly && typed === null && (
        <>
          <View style={styles.row}>
            {added.map((choice) =>
              chip(
                choice,
                choice.minutes % 60 === 0
                  ? `+${t('rental.hoursTpl', { n: choice.minutes / 60 })}`
                  : t('rental.unit.plusTpl', { n: choice.minutes }),
                priceOf(choice) || clock(choice.end),
              ),
            )}
          </View>
          {byClock.length > 0 && <PartLabel>{t('rental.do.time.byClock')}</PartLabel>}
          <View style={styles.row}>
            {byClock.map((choice) => chip(choice, clock(choice.end), priceOf(choice)))}
          </View>
        </>
      )}
      {hourly && <OtherMinutes typed={typed} onType={props.onType} />}
      {more && (
        <PrimaryCta
          testID="time-typed"
          label={t('rental.more.addTpl', { time: clock(playsUntil(session, more.end)) })}
          amount={more.price || undefined}
          disabled={isBusy}
          onPress={() => add(more)}
        />
      )}
      {session.alarm_at !== null && session.record.mode === 'open' && (
        <GhostButton
          onPress={() => {
            closeUnitPage();
            actions.clearAlarm(session);
          }}
        >
          {t('rental.do.time.clear')}
        </GhostButton>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
});
