import { StyleSheet, View } from 'react-native';
import { postRentalBill } from '../../api/rental/rentalCorrections';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtWall } from '../../kit/format/clock';
import { timeSpan } from '../../kit/format/timeSpan';
import { Note } from '../../kit/settings/Note';
import { MutedText, Text } from '../../kit/text/Text';
import { sessionGuest } from '../session/guest';
import { AskOwner } from './AskOwner';
import type { UnitPageProps } from './pages/unitContext';
import { unbilledInfo } from './unbilledInfo';
import { getUnitPageEventId, openUnitPage, useDecision } from './unitPage';
import { useCorrection } from './useCorrection';

/** Closing time has ended it, and its time stands on no bill. */
export function Unbilled(props: UnitPageProps & { amount?: number | undefined }) {
  const { outletId, tableId, code, session, amount } = props;
  const t = useT();
  const locale = useLocale();
  const { error, isBusy, run } = useCorrection(outletId);
  useDecision(tableId);
  const { record, stopped_at } = session;
  const clock = (at: number) => fmtWall(at * 1000, record.snapshot.utcOffsetMin, locale);
  const info = unbilledInfo(session);
  const played = info && timeSpan(info.playedMin, t);
  const guest = sessionGuest(session)?.name;
  return (
    <>
      <View>
        <Text
          style={styles.range}
        >{`${clock(record.startedAt)}–${clock(stopped_at ?? record.startedAt)}`}</Text>
        <MutedText style={styles.sub}>
          {[
            guest,
            played && info.minimumMin > 0
              ? t('rental.line.minimumTpl', { time: played, minimum: timeSpan(info.minimumMin, t) })
              : played,
          ]
            .filter(Boolean)
            .join(' · ')}
        </MutedText>
      </View>
      <View style={styles.grow}>
        <Note tone="gold">{t('rental.do.bill.sub')}</Note>
        {error !== '' && <Note tone="danger">{error}</Note>}
        <AskOwner
          session={session}
          right="rental.session.correct"
          kind="unbilled"
          ask={{ unbilled: { client_event_id: getUnitPageEventId() } }}
        />
      </View>
      <GhostButton
        disabled={isBusy}
        onPress={() => openUnitPage(tableId, 'correct', { sessionId: session.id })}
      >
        {t('rental.do.correct')}
      </GhostButton>
      <PrimaryCta
        testID="unit-bill"
        label={t('rental.do.bill')}
        amount={amount}
        busy={isBusy}
        onPress={() =>
          void run('rental.session.correct', `${code} · ${t('rental.do.bill')}`, (client_event_id, request) =>
            postRentalBill(session.id, { client_event_id }, request),
          )
        }
      />
    </>
  );
}

const styles = StyleSheet.create({
  sub: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  range: { fontSize: 32, lineHeight: 38, fontWeight: '700', fontVariant: ['tabular-nums'] },
  grow: { flexGrow: 1, flexShrink: 1, gap: 12 },
});
