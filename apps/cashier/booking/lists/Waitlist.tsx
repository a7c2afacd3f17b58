import type { WaitlistEntry } from '@meradin/wire/booking/waitlist';
import { useState } from 'react';
import { Linking, View } from 'react-native';
import { callWaitlistGuests, setWaitlistStatus } from '../../api/booking/waitlist';
import { useT } from '../../i18n/I18nProvider';
import { elapsedMins, elapsedShort } from '../../kit/format/orderAge';
import { useToast } from '../../kit/toast/useToast';
import { changeDesk } from '../desk';
import { useGuestChange } from '../useGuestChange';
import { GuestRow } from './GuestRow';

/** Who waits for a table, in the order in which they came. */
export function Waitlist({ rows, now }: { rows: readonly WaitlistEntry[]; now: number }) {
  const t = useT();
  const toast = useToast();
  const [openId, setOpenId] = useState<string | null>(null);
  const change = useGuestChange();
  const since = (time: string) => elapsedShort(elapsedMins(time, now), t);
  const leave = (entry: WaitlistEntry) =>
    change(async () => {
      await setWaitlistStatus(entry.id, 'cancelled');
      const undo = () => void change(() => setWaitlistStatus(entry.id, 'waiting'));
      toast.show(t('reservasi.leftTpl', { name: entry.contact_name }), {
        ms: 6000,
        action: { label: t('reservasi.undo'), onPress: undo },
      });
    });
  return (
    <View>
      {rows.map((entry, at) => {
        const { id, contact_name, contact_phone, called_at, party_size } = entry;
        const phone = contact_phone?.trim();
        return (
          <GuestRow
            key={id}
            testID={`waiting-${contact_name}`}
            lead={String(at + 1)}
            name={contact_name}
            about={[
              t('reservasi.partyCount', { n: party_size }),
              t('reservasi.waitsTpl', { time: since(entry.created_at) }),
              entry.area_preference?.trim(),
              entry.note?.trim(),
            ]
              .filter(Boolean)
              .join(' · ')}
            alert={
              called_at
                ? { text: t('reservasi.calledTpl', { time: since(called_at) }), tone: 'gold' }
                : undefined
            }
            next={{
              label: t('reservasi.sit'),
              isMain: at === 0,
              onPress: () => changeDesk({ placing: { guest: { kind: 'waitlist', entry }, how: 'seat' } }),
            }}
            isOpen={openId === id}
            onToggle={() => setOpenId(openId === id ? null : id)}
            more={[
              {
                label: t('reservasi.callGuest'),
                onPress: () => void change(() => callWaitlistGuests(entry)),
              },
              ...(phone
                ? [
                    {
                      label: t('reservasi.call'),
                      onPress: () => void Linking.openURL(`tel:${phone}`).catch(() => {}),
                    },
                  ]
                : []),
              { label: t('reservasi.leave'), onPress: () => void leave(entry) },
            ]}
          />
        );
      })}
    </View>
  );
}
