import { StyleSheet, View } from 'react-native';
import { postRentalEvent } from '../../../api/rental/rentalSessions';
import { useCurrentLang, useT } from '../../../i18n/I18nProvider';
import { langToLocale } from '../../../i18n/lang';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { SegmentedTabs } from '../../../kit/controls/SegmentedTabs';
import { fmtWall } from '../../../kit/format/clock';
import { fmtNum } from '../../../kit/format/money';
import { Press } from '../../../kit/Press';
import { Note } from '../../../kit/settings/Note';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { bookingAhead } from '../../session/bookingAhead';
import { rentalNow } from '../../session/rentalStore';
import { PageFrame, PartLabel } from '../PageFrame';
import { cut, kurangiOptions, type TimeChoice, timeChoices } from '../timePlan';
import { closeUnitPage, usePageDraft } from '../unitPage';
import { useCorrection } from '../useCorrection';
import type { UnitPageProps } from './unitContext';

/** More or less time: one tap, since the guests stand there and wait. */
export function TimePage(props: UnitPageProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { outletId, tableId, code, session, actions } = props;
  const [{ mode }, change] = usePageDraft<{ mode: 'add' | 'cut' }>({ mode: 'add' });
  const booking = bookingAhead(outletId, tableId);
  const { error, isBusy, run } = useCorrection(outletId);
  const now = rentalNow(outletId);
  const clock = (at: number) => fmtWall(at * 1000, session.record.snapshot.utcOffsetMin, locale);
  const { added, byClock } = timeChoices(session, now, booking?.until ?? null);
  const shorter = mode === 'cut' ? kurangiOptions(session, now) : null;

  const add = ({ minutes }: TimeChoice) => {
    closeUnitPage();
    actions.addTime(session, minutes);
  };
  const shorten = (minutes: number) => {
    const fields = cut(session, rentalNow(outletId), minutes);
    if (!fields) return;
    if (session.record.mode !== 'package') {
      closeUnitPage();
      return actions.cutTime(session, fields);
    }
    // What was paid for as a package, a manager takes off.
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
        style={[styles.small, { color: choice.clashes ? theme.tonesGold.fg : theme.textMuted }]}
      >
        {choice.clashes && booking ? t('rental.do.time.clashTpl', { time: clock(booking.at) }) : below}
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
          onChange={(next) => change({ mode: next })}
        />
      }
    >
      {mode === 'add' ? (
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
          <PartLabel>{t('rental.do.time.byClock')}</PartLabel>
          <View style={styles.row}>
            {byClock.map((choice) => chip(choice, clock(choice.end), priceOf(choice)))}
          </View>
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
      ) : shorter && shorter.most > 0 ? (
        <>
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
                <Text style={[styles.small, { color: theme.textMuted }]}>
                  {clock(Number(cut(session, now, minutes)?.['alarm_at'] ?? now))}
                </Text>
              </Press>
            ))}
          </View>
          <Text style={[styles.small, { color: theme.textMuted }]}>
            {t('rental.do.time.cutMaxTpl', { n: shorter.most })}
          </Text>
        </>
      ) : (
        <Note>{t('rental.do.time.cutNone')}</Note>
      )}
    </PageFrame>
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
