import { formatNumber } from '@meradin/domain/money/formatIDR';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ActiveTab } from '../../../api/bills/tabsView';
import { clockNow } from '../../../api/http/serverClock';
import { useOnlineStatus } from '../../../api/online/onlineStatus';
import { type RentedTime, rentedTimeOf, unitsBeside } from '../../../bills/rentedTime';
import { useTabAmountDue } from '../../../bills/useTabAmountDue';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { Segment, SegmentTrack } from '../../../kit/controls/Segment';
import { elapsedMins, elapsedShort } from '../../../kit/format/orderAge';
import { I } from '../../../kit/icons/I';
import { MutedText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useCan } from '../../../session/permissions/useCan';
import { NoteRow } from '../../NoteRow';
import { CloseColumns } from '../CloseColumns';
import type { CloseSize } from '../closeSize';
import { endCloseShift } from '../isClosingShift';
import type { CloseShiftFlow } from '../useCloseShift';
import { billName, isPartPaid } from './openBills';
import { useTillAtClose } from './tillAtClose';

type Choice = 'carry' | 'void';

/** Every open bill goes on in the next shift, or is taken back with this one. */
export function OpenTabsBeforeCloseSheet({
  flow,
  size,
  onClose,
}: {
  flow: CloseShiftFlow;
  size: CloseSize;
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const isOffline = useOnlineStatus() !== 'online';
  const tabs = flow.bills.tabs ?? [];
  // Who comes back, such as for a guest who has ordered meanwhile, has decided about the others.
  const [choices, setChoices] = useState<Readonly<Record<string, Choice>>>(() => ({
    ...Object.fromEntries(flow.choices.carry.map((id) => [id, 'carry'])),
    ...Object.fromEntries(flow.choices.forceVoid.map((id) => [id, 'void'])),
  }));
  // Who plays, plays on: their time can't be given away with the shift.
  const rented = new Map(tabs.map((tab) => [tab.id, rentedTimeOf(tab)]));
  const choiceOf = (id: string) => choices[id] ?? (rented.get(id) ? 'carry' : undefined);
  const isChosen = (choice: Choice) => (tab: ActiveTab) => choiceOf(tab.id) === choice;
  const dueOf = useTabAmountDue();
  const undecided = tabs.filter(({ id }) => !choiceOf(id)).length;

  function goOn() {
    const carried = tabs.filter(isChosen('carry'));
    const voided = tabs.filter(isChosen('void'));
    flow.toCount({
      carry: carried.map(({ id }) => id),
      forceVoid: voided.map(({ id }) => id),
      voidedBills: voided.map((tab) => ({ name: billName(tab, t), amount: dueOf(tab) })),
    });
  }

  return (
    <CloseColumns
      size={size}
      title={t('closeShift.title.tabs')}
      isNext
      subtitle={t('closeShift.subtitle.tabs')}
      onClose={onClose}
      intro={
        <View style={styles.intro}>
          {flow.error && <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={flow.error} alert />}
          {flow.bills.source === 'saved' && isOffline && (
            <NoteRow tone={theme.tonesGold} icon={I.CloudOff} text={t('closeShift.openTabsSaved')} />
          )}
          <GhostButton
            icon={I.ArrowR}
            onPress={() => setChoices(Object.fromEntries(tabs.map(({ id }) => [id, 'carry'])))}
          >
            {t('openTabsBeforeClose.carryAll')}
          </GhostButton>
          <MutedText style={styles.about}>{t('openTabsBeforeClose.about')}</MutedText>
        </View>
      }
      tray={tabs.map((tab) => (
        <BillRow
          key={tab.id}
          tab={tab}
          due={dueOf(tab)}
          choice={choiceOf(tab.id)}
          rented={rented.get(tab.id) ?? null}
          onChoose={(choice) => setChoices({ ...choices, [tab.id]: choice })}
        />
      ))}
      foot={
        <>
          <GhostButton onPress={() => (flow.skipsPreview ? onClose() : flow.go('preview'))}>
            {t('common.back')}
          </GhostButton>
          <PrimaryCta
            testID="tabs-done"
            label={
              undecided > 0
                ? t('openTabsBeforeClose.undecidedTpl', { n: undecided })
                : t(flow.isSkipped ? 'closeShift.continueCashless' : 'closeShift.continueClose')
            }
            iconAfter={undecided > 0 ? undefined : I.ArrowR}
            disabled={undecided > 0}
            onPress={goOn}
            style={styles.main}
          />
        </>
      }
    />
  );
}

function BillRow(props: {
  tab: ActiveTab;
  due: number;
  choice: Choice | undefined;
  rented: RentedTime | null;
  onChoose: (choice: Choice) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { tab, choice, onChoose, rented } = props;
  const till = useTillAtClose();
  const takesMoney = useCan('sales.payment.take');
  const paid = isPartPaid(tab);
  const details = [
    tab.customer_name,
    rented?.units
      ? t('rental.shift.playingTpl', { units: unitsBeside(rented.units, tab.table_code) })
      : elapsedShort(elapsedMins(tab.opened_at, clockNow()), t),
    paid && t('openTabsBeforeClose.paidTpl', { amount: formatNumber(tab.paid_to_date_minor) }),
  ].filter(Boolean);
  return (
    <View
      role="group"
      aria-label={billName(tab, t)}
      style={[styles.bill, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}
    >
      <View style={styles.head}>
        <Text numberOfLines={1} style={styles.name}>
          {billName(tab, t)}
        </Text>
        <Text style={styles.amount}>{formatNumber(props.due)}</Text>
      </View>
      <MutedText numberOfLines={1} style={styles.about}>
        {details.join(' · ')}
      </MutedText>
      <View style={styles.choices}>
        <SegmentTrack role="radiogroup" style={styles.track}>
          <Segment
            role="radio"
            label={t('openTabsBeforeClose.row.carry')}
            selected={choice === 'carry'}
            onPress={() => onChoose('carry')}
            style={styles.choice}
          />
          <Segment
            role="radio"
            label={t('openTabsBeforeClose.row.void')}
            selected={choice === 'void'}
            // Its money would have to go back first.
            disabled={paid || rented !== null}
            onPress={() => onChoose('void')}
            style={[styles.choice, (paid || rented) && styles.off]}
          />
        </SegmentTrack>
        {till && takesMoney && (
          <GhostButton
            onPress={() => {
              till.pay(tab);
              endCloseShift();
            }}
            style={styles.pay}
          >
            {t(rented?.units ? 'rental.unit.stopPay' : 'openTabsBeforeClose.row.pay')}
          </GhostButton>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  intro: { gap: 12 },
  main: { flex: 1 },
  about: { fontSize: 13.5, lineHeight: 19 },
  bill: { borderRadius: 16, paddingHorizontal: 14, paddingTop: 12, paddingBottom: 10 },
  head: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  name: { flexShrink: 1, fontSize: 16, lineHeight: 21, fontWeight: '700' },
  amount: { fontSize: 15, lineHeight: 21, fontWeight: '700', fontVariant: ['tabular-nums'] },
  choices: { flexDirection: 'row', alignItems: 'center', gap: 8, marginTop: 10 },
  track: { flex: 1 },
  pay: { paddingHorizontal: 12 },
  choice: { flex: 1, paddingHorizontal: 8 },
  off: { opacity: 0.4 },
});
