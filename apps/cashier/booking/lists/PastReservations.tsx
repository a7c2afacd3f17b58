import type { Reservation } from '@meradin/wire/booking/reservations';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { fetchReservations } from '../../api/booking/reservations';
import { translateApiError } from '../../api/http/translateApiError';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { fmtWall } from '../../kit/format/clock';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { MutedText } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { sortReservations } from '../guestLists';
import { dayOffsetMin } from '../openingHours';
import { dayOfOutlet, daysAhead } from '../outletDays';
import { GuestRow } from './GuestRow';

const HISTORY_DAYS = 7;
const ENDINGS = ['completed', 'cancelled', 'no_show'] as const;

/** What became of the reservations of the last days, asked for when somebody wants to know. */
export function PastReservations({ outletId, now }: { outletId: string; now: number }) {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const offset = outletUtcOffsetMin(outletId);
  const days = dayOffsetMin(outletId);
  const [rows, setRows] = useState<readonly Reservation[] | null>(null);
  const [ending, setEnding] = useState<(typeof ENDINGS)[number] | null>(null);
  const load = useOneAtATime(async () => {
    const from = new Date(now - HISTORY_DAYS * 86_400_000).toISOString();
    try {
      setRows(await fetchReservations({ outletId, from, to: new Date(now).toISOString() }));
    } catch (error) {
      toast.show(translateApiError(error, t), { tone: 'warn' });
    }
  });
  if (!rows) {
    return (
      <GhostButton onPress={() => void load()} style={styles.ask}>
        {t('reservasi.pastTpl', { n: HISTORY_DAYS })}
      </GhostButton>
    );
  }
  const { over } = sortReservations(rows);
  const shown = over.filter(({ status }) => !ending || status === ending);
  return (
    <View style={styles.past}>
      <ChipRow>
        {ENDINGS.map((status) => (
          <SelectChip
            key={status}
            label={`${t(`reservasi.status.${status}`)} ${over.filter((row) => row.status === status).length}`}
            selected={ending === status}
            onPress={() => setEnding(ending === status ? null : status)}
          />
        ))}
      </ChipRow>
      {shown.length === 0 && <MutedText style={styles.none}>{t('reservasi.nonePast')}</MutedText>}
      {shown.map((row) => (
        <GuestRow
          key={row.id}
          testID={`past-${row.contact_name}`}
          lead={fmtWall(Date.parse(row.reserved_for), offset, locale)}
          name={row.contact_name}
          about={[
            dayOfOutlet(daysAhead(row.reserved_for, now, days), now, days, locale, t),
            t('reservasi.partyCount', { n: row.party_size }),
            t(`reservasi.status.${row.status}`),
          ].join(' · ')}
          isOpen={false}
          more={[]}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  ask: { marginTop: 20 },
  past: { gap: 8, paddingTop: 20 },
  none: { paddingVertical: 24, fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
