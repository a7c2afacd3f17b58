import { StyleSheet, View } from 'react-native';
import { postRentalEvent } from '../../../api/rental/rentalSessions';
import { useCurrentLang, useT } from '../../../i18n/I18nProvider';
import { langToLocale } from '../../../i18n/lang';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { SegmentedTabs } from '../../../kit/controls/SegmentedTabs';
import { fmtWall } from '../../../kit/format/clock';
import { fmtNum } from '../../../kit/format/money';
import { timeSpan } from '../../../kit/format/timeSpan';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { Note } from '../../../kit/settings/Note';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { bookingAhead } from '../../session/bookingAhead';
import { rentalNow } from '../../session/rentalStore';
import { AmountEntry } from '../AmountEntry';
import { ChoiceRow } from '../ChoiceRow';
import { closingOf, playsUntil } from '../closing';
import { PageFrame, PartLabel } from '../PageFrame';
import {
  cut,
  extendChoices,
  kurangiOptions,
  type LastAdded,
  lastAdded,
  moreTime,
  packageAgain,
  type TimeChoice,
  timeChoices,
} from '../timePlan';
import { closeUnitPage, usePageDraft } from '../unitPage';
import { useCorrection } from '../useCorrection';
import type { UnitPageProps } from './unitContext';

interface TimeDraft {
  mode: 'add' | 'cut';
  /** Minutes that are typed; null while one of the usual choices will do. */
  typed: number | null;
}

const MOST_MINUTES = 1_440;

/** More or less time: one tap, since the guests stand there and wait. */
export function TimePage(props: UnitPageProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { outletId, tableId, code, session, actions } = props;
  const [{ mode, typed }, change] = usePageDraft<TimeDraft>({ mode: 'add', typed: null });
  const booking = bookingAhead(outletId, tableId);
  const { error, isBusy, run } = useCorrection(outletId);
  const now = rentalNow(outletId);
  const clock = (at: number) => fmtWall(at * 1000, session.record.snapshot.utcOffsetMin, locale);
  const freeBy = booking?.until ?? null;
  const closing = closingOf(session);
  const { hourly, again } = extendChoices(session);
  const { added, byClock } = timeChoices(session, now, freeBy, closing);
  const bought = packageAgain(session, now, freeBy, closing);
  const shorter = mode === 'cut' ? kurangiOptions(session, now) : null;

  const add = (choice: TimeChoice) => {
    closeUnitPage();
    actions.addTime(session, choice);
  };
  const shorten = (minutes: number) => {
    const fields = cut(session, rentalNow(outletId), minutes);
    if (!fields) return;
    const isSold = session.record.mode === 'package' || (fields['trims'] as unknown[]).length > 0;
    if (!isSold) {
      closeUnitPage();
      return actions.cutTime(session, fields);
    }
    // What was sold as a package or ahead, a manager takes off.
    const what = `${code} · ${t('rental.do.time.minusTpl', { n: minutes })}`;
    const at = rentalNow(outletId);
    void run('rental.session.correct', what, (eventId, request) =>
      postRentalEvent(
        session.id,
        { client_event_id: eventId, type: 'shorten', minutes, device_time: at, device_sent_at: at },
        request,
      ),
    );
  };

  const wrong = mode === 'cut' ? lastAdded(session, now) : null;
  const takeBack = ({ eventId: undo_of, end, minutes }: LastAdded) => {
    const at = rentalNow(outletId);
    const what = t('rental.more.takeBackTpl', { time: timeSpan(minutes, t) });
    const event = { type: 'extend_undo' as const, undo_of, device_time: at, device_sent_at: at };
    void run(
      'rental.session.correct',
      `${code} · ${what}`,
      (client_event_id, request) => postRentalEvent(session.id, { client_event_id, ...event }, request),
      end === null
        ? t('rental.do.time.clearToastTpl', { code })
        : t('rental.do.time.cutToastTpl', { code, time: clock(end) }),
    );
  };
  const endAfter = (minutes: number) => clock(Number(cut(session, now, minutes)?.['alarm_at'] ?? now));
  const type = (minutes: number | null) => change({ typed: minutes });
  const more = mode === 'add' && typed ? moreTime(session, now, typed, freeBy, closing) : null;

  /** What ends the game before the time that is chosen. */
  const warningOf = ({ clashes, isCut }: TimeChoice) =>
    clashes && booking
      ? t('rental.do.time.clashTpl', { time: clock(booking.at) })
      : isCut && closing !== null
        ? t('rental.do.time.closesTpl', { time: clock(closing) })
        : null;
  const chip = (choice: TimeChoice, label: string, below: string) => (
    <Press
      key={label}
      label={`${label}, ${below}`}
      onPress={() => add(choice)}
      disabled={isBusy}
      style={[styles.chip, { borderColor: choice.clashes ? theme.tonesGold.border : theme.chipBorder }]}
    >
      <Text numberOfLines={1} style={styles.big}>
        {label}
      </Text>
      <Text
        numberOfLines={1}
        style={[styles.small, { color: warningOf(choice) ? theme.tonesGold.fg : theme.textMuted }]}
      >
        {warningOf(choice) ?? below}
      </Text>
    </Press>
  );
  const priceOf = ({ price }: TimeChoice) => (price === null ? '' : `+${fmtNum(price)}`);

  return (
    <PageFrame
      code={code}
      tableId={tableId}
      title={t('rental.do.time.title')}
      error={error}
      right={
        <SegmentedTabs
          segments={(['add', 'cut'] as const).map((id) => ({ id, label: t(`rental.do.time.${id}`) }))}
          value={mode}
          onChange={(next) => next !== mode && change({ mode: next, typed: null })}
        />
      }
    >
      {mode === 'add' ? (
        <>
          {bought && again && (
            <ChoiceRow
              testID="time-package"
              icon={I.Clock}
              title={t('rental.more.againTpl', { name: again.name })}
              sub={warningOf(bought) ?? t('rental.do.untilTpl', { time: clock(bought.end) })}
              value={priceOf(bought)}
              disabled={isBusy}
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
          {hourly && <OtherMinutes typed={typed} onType={type} />}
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
      ) : (
        <>
          {wrong && typed === null && (
            <ChoiceRow
              testID="time-take-back"
              icon={I.RotateCcw}
              title={t('rental.more.takeBackTpl', { time: timeSpan(wrong.minutes, t) })}
              sub={wrong.end === null ? undefined : t('rental.do.untilTpl', { time: clock(wrong.end) })}
              value={wrong.price ? `−${fmtNum(wrong.price)}` : undefined}
              disabled={isBusy}
              onPress={() => takeBack(wrong)}
            />
          )}
          {!wrong && !shorter?.most && <Note>{t('rental.do.time.cutNone')}</Note>}
        </>
      )}
      {shorter && shorter.most > 0 && (
        <>
          {typed === null && (
            <View style={styles.row}>
              {[
                ...shorter.choices.map(({ minutes }) => minutes),
                ...(shorter.choices.length === 0 ? [shorter.most] : []),
              ].map((minutes) => (
                <Press
                  key={minutes}
                  label={t('rental.do.time.minusTpl', { n: minutes })}
                  disabled={isBusy}
                  onPress={() => shorten(minutes)}
                  style={[styles.chip, { borderColor: theme.chipBorder }]}
                >
                  <Text numberOfLines={1} style={styles.big}>
                    {t('rental.do.time.minusTpl', { n: minutes })}
                  </Text>
                  <Text style={[styles.small, { color: theme.textMuted }]}>{endAfter(minutes)}</Text>
                </Press>
              ))}
            </View>
          )}
          <OtherMinutes typed={typed} onType={type} />
          {!!typed && (
            <PrimaryCta
              testID="time-typed"
              label={t('rental.more.cutTpl', { time: endAfter(Math.min(typed, shorter.most)) })}
              disabled={isBusy || typed > shorter.most}
              onPress={() => shorten(typed)}
            />
          )}
          <Text style={[styles.small, { color: theme.textMuted }]}>
            {t('rental.do.time.cutMaxTpl', { n: shorter.most })}
          </Text>
        </>
      )}
    </PageFrame>
  );
}

/** For the guest who wants 45 minutes. */
function OtherMinutes({ typed, onType }: { typed: number | null; onType: (minutes: number | null) => void }) {
  const t = useT();
  if (typed === null) {
    return (
      <GhostButton testID="time-other" onPress={() => onType(0)}>
        {t('rental.more.other')}
      </GhostButton>
    );
  }
  return (
    <AmountEntry
      label={t('rental.more.other')}
      amount={typed}
      text={t('rental.minutesTpl', { n: typed })}
      onChange={(minutes) => minutes <= MOST_MINUTES && onType(minutes)}
    />
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
  chip: {
    flex: 1,
    minWidth: 0,
    minHeight: 72,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    paddingHorizontal: 4,
    borderRadius: 14,
    borderWidth: 1.5,
  },
  big: { fontSize: 16, lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'] },
  small: { fontSize: 13, lineHeight: 18, fontWeight: '500', fontVariant: ['tabular-nums'] },
});
