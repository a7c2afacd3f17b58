/*
 * Shows a member's remaining prepaid hours and opens the sheets to sell, take over, extend or
 * remove them. The config and the lots are read first; until both are there nothing is rendered.
 * Two rights decide what is offered, one for selling and one for corrections. After a change the
 * lots are read again and the page around the card is told, so that the total, the rows and the
 * rest of the page agree.
 */
import type { PrepaidLot } from '@meradin/wire/rental/prepaidTime';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { openPrepaidSaleOf } from '../../api/rental/prepaidTime';
import type { MemberCardProps } from '../../customers/book/memberCards';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { timeSpan } from '../../kit/format/timeSpan';
import { I } from '../../kit/icons/I';
import { SubText, Text } from '../../kit/text/Text';
import { useGuarded } from '../../session/approval/useGuarded';
import { useCan } from '../../session/permissions/useCan';
import { rentalNow } from '../session/rentalStore';
import { useRentalConfig } from '../useRentalConfig';
import { ExtendSheet } from './ExtendSheet';
import { kuotaOffers, minutesLeft } from './kuotaOffers';
import { LotRows } from './LotRows';
import { OpeningSheet } from './OpeningSheet';
import { PrepaidSheet } from './PrepaidSheet';
import { RemoveSheet } from './RemoveSheet';
import { usePrepaidLots } from './usePrepaidLots';

/** On a member's page: the hours that are left, and the way to more. */
export function PrepaidCard({ member, outletId, onChanged }: MemberCardProps) {
  const t = useT();
  const { config } = useRentalConfig();
  // The read function fetches the lots anew; it has to be called after each change, as the sheets
  // don't touch this list themselves.
  const { lots, read } = usePrepaidLots(member.id);
  const maySell = useCan('rental.kuota.manage');
  // Decides on extending, removing and taking over. Without it LotRows gets no handlers and so
  // shows no such buttons.
  const { isOffered: mayChange } = useGuarded('rental.session.correct');
  const [isOpen, setOpen] = useState(false);
  const [isTakingOver, takeOver] = useState(false);
  // Holds the lot and not a flag, as the sheet needs to know which one; null means closed. The
  // same goes for the one to be removed.
  const [extended, extend] = useState<PrepaidLot | null>(null);
  const [removed, remove] = useState<PrepaidLot | null>(null);
  // Stands below all the hooks, as React needs them called in the same order at each render, also
  // while there is nothing to show.
  if (!config || !lots) return null;
  const hasOffers = kuotaOffers(config, outletId).length > 0;
  // A sale already begun for this member can be opened again even if the outlet offers nothing any
  // more. Taking over a paper card does need an offer, which is why hasOffers is asked once more
  // further down.
  const canSell = maySell && (openPrepaidSaleOf(member.id) || hasOffers);
  // Staff who can't sell still see the card of a member who has bought before, also if those hours
  // are used up.
  if (!canSell && lots.length === 0) return null;
  // Read once per render, so that the total and the status of the rows are judged at the same
  // moment.
  const nowSec = rentalNow(outletId);
  // Shared by the three sheets for corrections: it closes whichever is open, then has the lots
  // read again. Closing the others as well does no harm, as they are closed already.
  const done = () => {
    extend(null);
    remove(null);
    takeOver(false);
    void read();
    onChanged();
  };
  return (
    <View>
      <View style={styles.head}>
        <View style={styles.grow}>
          <SubText style={styles.label}>{t('rental.prepaid.title')}</SubText>
          <Text style={styles.left}>{timeSpan(minutesLeft(lots, nowSec), t)}</Text>
        </View>
        {canSell && (
          <GhostButton testID="prepaid-buy" icon={I.Plus} onPress={() => setOpen(true)}>
            {t('rental.prepaid.sell')}
          </GhostButton>
        )}
      </View>
      {lots.length > 0 && (
        <LotRows lots={lots} nowSec={nowSec} {...(mayChange && { onExtend: extend, onRemove: remove })} />
      )}
      {removed && <RemoveSheet name={member.name} lot={removed} onDone={done} onClose={() => remove(null)} />}
      {canSell && hasOffers && mayChange && (
        <GhostButton style={styles.opening} onPress={() => takeOver(true)}>
          {t('rental.prepaid.opening')}
        </GhostButton>
      )}
      {extended && (
        <ExtendSheet
          name={member.name}
          lot={extended}
          config={config}
          outletId={outletId}
          onDone={done}
          onClose={() => extend(null)}
        />
      )}
      {isTakingOver && (
        <OpeningSheet
          member={member}
          config={config}
          outletId={outletId}
          onDone={done}
          onClose={() => takeOver(false)}
        />
      )}
      {isOpen && (
        <PrepaidSheet
          member={member}
          config={config}
          outletId={outletId}
          onChanged={() => {
            // Unlike the corrections, a sale leaves its sheet open here; that one closes through
            // its own onClose.
            void read();
            onChanged();
          }}
          onClose={() => setOpen(false)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingBottom: 8 },
  opening: { alignSelf: 'flex-start', marginTop: 8 },
  grow: { flex: 1, minWidth: 0 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  left: { fontSize: 24, lineHeight: 32, fontWeight: '800', fontVariant: ['tabular-nums'] },
});
