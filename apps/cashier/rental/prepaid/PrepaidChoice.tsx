import type { RentalConfig } from '@meradin/domain/rental/config';
import type { RentalKuotaLot } from '@meradin/domain/rental/types';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { openPrepaidSaleOf } from '../../api/rental/prepaidTime';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { timeSpan } from '../../kit/format/timeSpan';
import { Note } from '../../kit/settings/Note';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { useCan } from '../../session/permissions/useCan';
import { rentalNow } from '../session/rentalStore';
import { unitCodeOf } from '../session/unitCode';
import { changeStart, type StartDraft } from '../unit/startDraft';
import { countsNow } from './countsNow';
import { kuotaOffers, minutesLeft } from './kuotaOffers';
import { PrepaidSheet } from './PrepaidSheet';
import { usePrepaidLots } from './usePrepaidLots';

interface ChoiceProps {
  draft: StartDraft;
  config: RentalConfig;
  outletId: string;
  /** Those that can pay for this unit. */
  kuota: readonly RentalKuotaLot[];
  /** On these units their hours are being played. */
  usedAt: readonly string[];
}

/** A member's hours pay first, unless the cashier says otherwise; who has none can buy some. */
export function PrepaidChoice({ draft, config, outletId, kuota, usedAt }: ChoiceProps) {
  const t = useT();
  const maySell = useCan('rental.kuota.manage');
  const { lots, read } = usePrepaidLots(draft.member?.id);
  const [isOpen, setOpen] = useState(false);
  const all = useMemo(() => kuotaOffers(config, outletId), [config, outletId]);
  if (!draft.member || !lots) return null;
  const nowSec = rentalNow(outletId);
  const counts = countsNow(config, draft.tableId, nowSec);
  const offers = all.filter(({ hours }) => counts(hours));
  // Money that may be booked already is asked about before anything else is taken.
  const sells = offers.length > 0 || Boolean(openPrepaidSaleOf(draft.member.id));
  const had = minutesLeft(lots, nowSec);
  const counted = minutesLeft(lots.filter(counts), nowSec);
  const notHere =
    had > 0 &&
    counted === 0 &&
    t('rental.prepaid.notHereTpl', { time: timeSpan(had, t), code: unitCodeOf(draft.tableId) });
  const left = kuota.reduce((sum, { minutesRemaining }) => sum + minutesRemaining, 0);
  const codes = usedAt.map(unitCodeOf).join(', ');
  const inUse = codes && t('rental.prepaid.inUseTpl', { codes });
  return (
    <View style={styles.choice}>
      {left === 0 && (notHere || inUse) !== '' && <Note>{notHere || inUse}</Note>}
      {left > 0 ? (
        <ToggleRow
          testID="use-prepaid"
          label={t('rental.prepaid.use')}
          desc={[notHere || t('rental.prepaid.leftTpl', { time: timeSpan(left, t) }), inUse]
            .filter(Boolean)
            .join(' · ')}
          value={!draft.paysMoney}
          onChange={(uses) => changeStart({ paysMoney: !uses })}
          last
        />
      ) : (
        maySell &&
        sells && <GhostButton onPress={() => setOpen(true)}>{t('rental.prepaid.sell')}</GhostButton>
      )}
      {isOpen && (
        <PrepaidSheet
          member={draft.member}
          config={config}
          outletId={outletId}
          lots={lots}
          offers={offers}
          onChanged={read}
          onClose={() => setOpen(false)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ choice: { marginTop: -8 } });
