/*
 * Runs the door: a scan or a picked person goes into useDoor, comes back as the case shown or
 * among those aside, and the button pressed on a case is looked up in one table of actions. Some
 * actions settle at the door at once, some write to the server first and let the person in
 * afterwards, and some lead away through the roads. The search text steers the main column: while
 * there is any, results stand in place of the verdict, the waiting and the latest arrivals.
 */
import { businessToday } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { beginMembership, unfreezeMembership } from '../../api/membership/membershipWrites';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { newClientEventId } from '../../api/write/clientEventId';
import { askedFor } from '../../cart/useTotals';
import { NewMember } from '../../customers/picker/NewMember';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { ScanCatcher } from '../../kit/scan/ScanCatcher';
import { Tray } from '../../kit/Tray';
import { MutedText, SubText } from '../../kit/text/Text';
import type { TextInputHandle } from '../../kit/text/TextInput';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useGuarded } from '../../session/approval/useGuarded';
import { useSignedInStaffId } from '../../session/approval/useManagerPin';
import { useRenewal } from '../sale/useRenewal';
import { AsidePane } from './AsidePane';
import { DoorResults, useDoorResults } from './DoorResults';
import { endCase } from './doorCases';
import type { DoorAction } from './doorPolicy';
import { verdictText } from './doorTexts';
import type { JudgedCase } from './judgeCase';
import { LatestIn } from './LatestIn';
import { useDoor } from './useDoor';
import { useDoorDay } from './useDoorDay';
import { Verdict } from './Verdict';

export interface DoorPerson {
  customerId: string;
  name: string;
}

/** Where the door leads when somebody has to buy something first. */
export interface DoorRoads {
  /** Without a plan, they choose one. */
  onRenew: (person: DoorPerson, planItemId: string | null) => void;
  onSell: (person: DoorPerson) => void;
  onDayPass: (person: DoorPerson) => void;
  onView: (person: DoorPerson) => void;
}

/** Without a mouse, the keys of the screen would cover half of it. */
const keyboard = globalThis.matchMedia?.('(hover: hover) and (pointer: fine)');

/** The door of a gym: scan, green, next. */
export function DoorView({
  outlet,
  roads,
  matters,
}: {
  outlet: Outlet;
  roads: DoorRoads;
  /** What somebody at the counter still has to decide. */
  matters?: ReactNode;
}) {
  const t = useT();
  const toast = useToast();
  const theme = useThemeOnly();
  const locale = useLocale();
  // From 1000 on, the waiting people and the matters get a pane of their own; below that they
  // stand in the main column, and the idle hint gives way to whoever waits.
  const isWide = useWindowDimensions().width >= 1000;
  const isOffline = useOnlineStatus() === 'offline';
  const door = useDoor(outlet);
  const { members, shown, aside } = door;
  const came = useDoorDay(outlet, members);
  const renewalOf = useRenewal();
  const field = useRef<TextInputHandle>(null);
  const [query, setQuery] = useState('');
  const [isNew, setNew] = useState(false);
  const { busy, attempt } = useAttempt({ inToast: true });
  const results = useDoorResults(query, members);
  const override = useGuarded('member.checkin.override', { title: t('mbr.door.pinTitle') });
  const unfreeze = useGuarded('member.period.freeze', {
    title: t('mbr.endCuti.title'),
    requireOnline: true,
  });
  const staffId = useSignedInStaffId();
  // Worked out at each draw, by clockNow and the members' clock. Within one business day the value
  // stays equal, so spoken keeps its identity and changes when the day turns.
  const today = businessToday(clockNow(), members.clock);
  const spoken = useMemo(() => ({ t, locale, today }), [t, locale, today]);

  // Where matchMedia is missing or the pointer is a finger, this does nothing. The void makes it
  // return undefined, as an effect may return nothing but a cleanup.
  const focus = () => void (keyboard?.matches && field.current?.focus());
  useEffect(focus, []);
  // Emptying the query is what brings the verdict into view, as results cover it while there is
  // text.
  const meet = (person: Parameters<typeof door.meet>[0]) => {
    setQuery('');
    focus();
    void door.meet(person);
  };
  // Enter picks somebody only when the list holds exactly one person. With two called Sari nothing
  // happens, and staff must tap the right one.
  const submit = () => {
    const [only, ...others] = results.people;
    if (only && others.length === 0) meet(only);
  };

  // Ends the freeze as of today, then lets the person in. The order counts: when the write fails,
  // the lines after it don't run, and nobody gets in on a membership that is still frozen. The
  // case in hand was judged before the write, so judged is set to ok by hand rather than read from
  // it.
  const endFreeze = (one: JudgedCase) => {
    const { row } = one;
    if (!row) return;
    // Asked before the guard runs, so that nobody has to give an approval for a write that can't
    // be sent.
    if (isOffline) return void toast.show(t('mbr.door.endFreezeOnline'), { tone: 'warn' });
    void unfreeze.run(
      (approval) =>
        attempt(async () => {
          const body = { client_event_id: newClientEventId(), from: today };
          await unfreezeMembership(row.id, body, approval?.token);
          members.refresh();
          door.letIn({ ...one, judged: 'ok' });
        }),
      { subtitle: `${one.name} · ${verdictText(one, spoken)}` },
    );
  };

  // Starts the membership that is lined up in next and lets the person in on it. The case still
  // carries the earlier row, so row is replaced as well as judged; otherwise the entry would go in
  // under the old membership. No approval is asked for here.
  const beginNext = (one: JudgedCase) => {
    const { next } = one;
    if (!next) return;
    if (isOffline) return void toast.show(t('mbr.online'), { tone: 'warn' });
    void attempt(async () => {
      await beginMembership(next.id, { client_event_id: newClientEventId(), outlet_id: outlet.id });
      members.refresh();
      door.letIn({ ...one, row: next, judged: 'ok' });
    });
  };

  // The entry is recorded as an override together with who allowed it. When the guard names no
  // approver, the signed-in person stands as the one. The || also drops an empty token, which ??
  // would let through.
  const letInByPin = (one: JudgedCase) =>
    void override.run(
      (approval) =>
        door.letIn(one, {
          decision: 'in_override',
          approval: { userId: approval?.userId ?? staffId, token: approval?.token || undefined },
        }),
      { subtitle: `${one.name} · ${verdictText(one, spoken)}` },
    );

  // The door settles the case first; the toast then names the person, whose card may be gone by
  // that time.
  const refuse = (one: JudgedCase) => {
    door.refuse(one);
    toast.show(t('mbr.door.done.refused', { name: one.name }), { tone: 'warn' });
  };

  // The Record type asks for an entry for each DoorAction, so a new action doesn't compile until
  // it is given something to do. The four plain ways in share door.letIn and differ only in the
  // case they bring; called from act, it gets no second argument, unlike the way in by PIN.
  const does: Record<DoorAction, (one: JudgedCase) => void> = {
    in: door.letIn,
    in_auto: door.letIn,
    in_flag: door.letIn,
    in_again: door.letIn,
    pin_in: letInByPin,
    end_freeze_in: endFreeze,
    begin_next: beginNext,
    refuse,
    // Just drops the case: unlike refuse, it neither goes through the door nor shows a toast.
    cancel: ({ customerId }) => endCase(customerId),
    renew: (one) => roads.onRenew(one, one.row?.plan_item_id ?? null),
    sell: roads.onSell,
    day_pass: roads.onDayPass,
    view: roads.onView,
  };
  // The field gets the focus back before the action runs, so that a sheet or screen opened by the
  // action can still take it.
  const act = (one: JudgedCase, action: DoorAction) => {
    focus();
    does[action](one);
  };

  // Made once and placed in one of two spots, the side pane or below the verdict, so both widths
  // show the same people with the same actions.
  const waiting = (
    <AsidePane
      people={aside}
      spoken={spoken}
      priceOf={({ row }) => {
        // Somebody without a plan, or with one that can't be found for renewal, gives undefined
        // here, and the button then stands without a price.
        const plan = renewalOf(row?.plan_item_id);
        return plan && askedFor(plan, plan.unit_price_minor);
      }}
      onAct={act}
      isBusy={busy}
    />
  );
  return (
    <View style={styles.view}>
      <ScanCatcher
        onScan={({ code }) => {
          // A scan goes before a half-typed search: the text is cleared so that the verdict on the
          // scanned person can be seen.
          setQuery('');
          void door.scan(code);
        }}
      />
      <Tray isPadded>
        <TextField
          size="lg"
          onTray
          purpose="search"
          inputRef={field}
          prefixIcon={I.Scan}
          value={query}
          onChangeText={setQuery}
          onSubmitEditing={submit}
          submitBehavior="submit"
          placeholder={t('mbr.door.search')}
          accessibilityLabel={t('mbr.door.search')}
          testID="door-search"
        />
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.body}>
          {query.trim() ? (
            <DoorResults
              results={results}
              members={members}
              spoken={spoken}
              onPick={meet}
              onNew={() => setNew(true)}
            />
          ) : (
            <>
              {shown ? (
                <Verdict one={shown} spoken={spoken} onAct={act} />
              ) : (
                (isWide || aside.length === 0) && (
                  <View style={[styles.idle, { borderColor: theme.chipBorder }]}>
                    <I.Scan size={32} color={theme.textMuted} />
                    <SubText style={styles.hint}>{t('mbr.door.idle')}</SubText>
                  </View>
                )
              )}
              {!isWide && aside.length > 0 && (
                <View style={[styles.below, { backgroundColor: theme.surface }]}>{waiting}</View>
              )}
              <LatestIn people={came} members={members} spoken={spoken} />
              {!isWide && matters}
            </>
          )}
        </ScrollView>
      </Tray>
      {isWide && (
        <ScrollView style={styles.pane} contentContainerStyle={styles.paneBody}>
          {aside.length > 0 ? (
            waiting
          ) : (
            <MutedText style={styles.nobody}>{t('mbr.door.nobodyAside')}</MutedText>
          )}
          {matters}
        </ScrollView>
      )}
      <ModalSheet open={isNew} title={t('customerSearch.new')} onClose={() => setNew(false)}>
        <NewMember
          typed={query}
          onMade={({ id, name }) => {
            // Whoever was just added is met like anyone picked from the list, so they are judged
            // too instead of being let straight in. The query is kept until here because the form
            // starts from what was typed.
            setNew(false);
            meet({ customerId: id, name });
          }}
        />
      </ModalSheet>
    </View>
  );
}

/**
 * The side pane keeps its 400 and neither grows nor shrinks; the main column gets what is left, at
 * most 600 in a window of 1000.
 */
const styles = StyleSheet.create({
  view: { flex: 1, flexDirection: 'row', minHeight: 0 },
  body: { gap: 12, paddingBottom: 24 },
  idle: {
    minHeight: 180,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    padding: 24,
    borderRadius: 22,
    borderWidth: 1.5,
    borderStyle: 'dashed',
  },
  hint: { fontSize: 16, lineHeight: 22, textAlign: 'center' },
  below: { padding: 16, borderRadius: 22 },
  pane: { width: 400, flexGrow: 0, flexShrink: 0 },
  paneBody: { padding: 16 },
  nobody: { paddingVertical: 24, fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
