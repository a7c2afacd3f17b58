import { StyleSheet, View } from 'react-native';
import { useReservations, useWaitlist } from '../api/booking/useGuestLists';
import { changeDesk, useDesk } from '../booking/desk';
import { GuestDesk } from '../booking/GuestDesk';
import { GuestForm } from '../booking/GuestForm';
import { recordOf } from '../booking/seatPlan';
import { useSeating } from '../booking/useSeating';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { I } from '../kit/icons/I';
import { LargeSheet } from '../kit/modal/LargeSheet';
import { Press } from '../kit/Press';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useCan } from '../session/permissions/useCan';
import { useMinuteClock } from '../sync/useMinuteClock';
import { TablesView } from '../tables/board/TablesView';
import { useTablesBoard } from '../tables/board/useTablesBoard';

/** The tables, and beside them whoever has reserved one or waits for one. */
export function GuestTables({ outletId }: { outletId: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const now = useMinuteClock(true);
  const { isOpen, draft, placing } = useDesk();
  const maySee = useCan('reservation.view');
  const { tables: places } = useTablesBoard(outletId, now);
  const reservations = useReservations(outletId, now);
  const waiting = useWaitlist(outletId, now);
  const { sheet, seat, keep } = useSeating(reservations ?? []);
  if (!maySee) return <TablesView />;

  const expected = reservations?.filter(({ status }) => status === 'booked').length ?? 0;
  const count = expected + (waiting?.length ?? 0);
  const isBeside = isOpen && !isPhone;
  const panel = (
    <GuestDesk
      outletId={outletId}
      reservations={reservations}
      waiting={waiting}
      places={places}
      now={now}
      onSeat={seat}
    />
  );
  return (
    <View style={[styles.page, { backgroundColor: theme.surface }]}>
      <View style={styles.tables}>
        <TablesView
          headEnd={
            <GhostButton
              icon={I.Calendar}
              testID="open-guest-desk"
              accessibilityLabel={`${t('reservasi.title')} ${count}`}
              onPress={() => changeDesk({ isOpen: !isOpen, placing: null })}
            >
              {isPhone ? String(count) : `${t('reservasi.title')} ${count || ''}`.trim()}
            </GhostButton>
          }
          above={
            placing && (
              <View testID="placing" style={[styles.placing, { backgroundColor: theme.chosen }]}>
                <Text style={[styles.placingText, { color: theme.onChosen }]}>
                  {t(placing.how === 'seat' ? 'reservasi.tapTableTpl' : 'reservasi.tapToKeepTpl', {
                    name: recordOf(placing.guest).contact_name,
                  })}
                </Text>
                <Press
                  label={t('common.cancel')}
                  onPress={() => changeDesk({ placing: null })}
                  style={styles.placingEnd}
                >
                  <I.X size={20} color={theme.onChosen} />
                </Press>
              </View>
            )
          }
          onPick={
            placing
              ? (place) => {
                  const { guest, how } = placing;
                  if (how === 'keep' && guest.kind === 'reservation') void keep(guest.reservation, place);
                  else seat(guest, place);
                }
              : undefined
          }
        />
      </View>
      {isBeside && <View style={styles.beside}>{panel}</View>}
      {isOpen && isPhone && !placing && !draft && (
        <LargeSheet label={t('reservasi.title')} onClose={() => changeDesk({ isOpen: false })}>
          <View style={styles.sheet}>{panel}</View>
        </LargeSheet>
      )}
      {draft && <GuestForm draft={draft} tables={places.map(({ table }) => table)} />}
      {sheet}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, minHeight: 0, flexDirection: 'row' },
  tables: { flex: 1, minWidth: 0 },
  beside: { width: 400, padding: 16 },
  sheet: { flex: 1, minHeight: 0, padding: 16 },
  placing: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 48,
    paddingLeft: 16,
    borderRadius: 14,
  },
  placingText: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: '700' },
  placingEnd: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
});
