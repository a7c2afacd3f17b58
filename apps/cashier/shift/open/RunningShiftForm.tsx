import { formatIDR, formatNumber } from '@meradin/domain/money/formatIDR';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { RunningShift } from '../../api/shift/shifts';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { formatRelative } from '../../kit/format/formatRelative';
import { I } from '../../kit/icons/I';
import { AmountPad } from '../../kit/pad/AmountPad';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { AllDrawersNote } from '../AllDrawersNote';
import { GateCard, GateTitle } from '../GateCard';
import { NoteRow } from '../NoteRow';
import { FloatField } from './FloatField';
import { PhonePadForm } from './PhonePadForm';
import { ShiftFacts } from './ShiftFacts';
import { takeoverDifference } from './takeoverDifference';
import { useFloatEntry } from './useFloatEntry';

export interface RunningShiftFormProps {
  /** Null when it has been closed meanwhile. */
  running: RunningShift | null;
  /** Null for whoever counts the drawer blind. */
  expectedCash: number | null;
  busy: 'open' | 'join' | 'takeover' | null;
  error: string | null;
  /** What this till has counted already: of its own drawer, or of the one that it shares. */
  ownFloat: number;
  onJoin: (ownFloat?: number) => void;
  onTakeOver: (countedCash: number) => void;
  onBack: () => void;
  /** Where no cash is taken, nobody has a drawer; what is counted already isn't brought along. */
  hasDrawers: boolean;
  /** In the last shift, each till had one of its own. */
  hadMoreDrawers?: boolean | undefined;
}

type Count = 'theirs' | 'own';

/** Another till has opened the outlet's shift: work on it together, or count the drawer and begin anew. */
export function RunningShiftForm(props: RunningShiftFormProps) {
  const [counting, count] = useState<Count | null>(null);
  const { running } = props;
  if (running && counting) return <CountDrawer {...props} whose={counting} onBack={() => count(null)} />;
  return <Choice {...props} onCount={count} />;
}

function Choice({
  running,
  busy,
  ownFloat,
  ...props
}: RunningShiftFormProps & { onCount: (whose: Count) => void }) {
  const t = useT();
  const name = running?.cashierName || t('shift.takeover.unknownCashier');
  const joinOwn = {
    label: t('shiftJoin.joinOwnTpl', { amount: formatIDR(ownFloat) }),
    join: () => props.onJoin(ownFloat),
  };
  const joinSame = { label: t('shiftJoin.joinSame'), join: () => props.onJoin() };
  // Two drawers rarely hold the very same, but where each gets the usual float.
  const isSame = running?.openingFloat === ownFloat && !props.hadMoreDrawers;
  const [first, second] = isSame ? [joinSame, joinOwn] : [joinOwn, joinSame];
  const foot = running ? (
    <>
      <ErrorNote text={props.error} />
      <PrimaryCta
        testID="join-shift"
        label={ownFloat > 0 ? first.label : t('shiftJoin.join')}
        iconAfter={I.ArrowR}
        busy={busy === 'join'}
        disabled={busy !== null}
        onPress={first.join}
      />
      {ownFloat > 0 ? (
        <GhostButton disabled={busy !== null} onPress={second.join}>
          {second.label}
        </GhostButton>
      ) : (
        props.hasDrawers && (
          <GhostButton disabled={busy !== null} onPress={() => props.onCount('own')}>
            {t('shiftJoin.ownDrawer')}
          </GhostButton>
        )
      )}
      <GhostButton disabled={busy !== null} onPress={() => props.onCount('theirs')}>
        {t('shift.takeover.start')}
      </GhostButton>
    </>
  ) : (
    <>
      <ErrorNote text={props.error} />
      <PrimaryCta label={t('shiftJoin.openOwn')} onPress={props.onBack} />
    </>
  );
  return (
    <GateCard
      testID="running-shift"
      title={t('shiftJoin.title')}
      lead={running ? t('shiftJoin.leadTpl', { name }) : t('shiftJoin.gone')}
      foot={foot}
    >
      {running && <Facts running={running} name={name} />}
    </GateCard>
  );
}

function Facts({ running, name }: { running: RunningShift; name: string }) {
  const t = useT();
  const locale = useLocale();
  const { txCount, salesTotal, deviceCount, openedAt } = running;
  const details = [
    txCount !== null && t('shiftJoin.salesTpl', { n: txCount }),
    salesTotal !== null && formatIDR(salesTotal),
    deviceCount !== null && t('shiftJoin.devicesTpl', { n: deviceCount }),
  ].filter((text) => text !== false);
  const opened = openedAt && formatRelative(openedAt, t, locale);
  return (
    <ShiftFacts
      icon={I.Clock}
      summary={opened ? t('shiftJoin.openedTpl', { name, time: opened }) : name}
      details={details}
    />
  );
}

/** The drawer of the others, to begin anew with it, or one's own, to join them with it. */
function CountDrawer({ busy, whose, ...props }: RunningShiftFormProps & { whose: Count }) {
  const t = useT();
  const isPhone = useIsPhone();
  const float = useFloatEntry();
  // Nobody's drawer is closed as empty by a press that came too early.
  const isOwn = whose === 'own';
  const go = isOwn ? props.onJoin : props.onTakeOver;
  const takeOver = () => busy === null && float.isGiven && float.handIn(go);
  const figures = (
    <>
      <ErrorNote text={props.error} />
      {!isOwn && <AllDrawersNote tills={props.running?.tills} />}
      <FloatField label={t('shift.takeover.counted')} text={formatNumber(float.amount)} />
      {!isOwn && <Difference counted={float.amount} expected={props.expectedCash} />}
    </>
  );
  const keys = (keyHeight: number) => (
    <AmountPad
      onKey={float.onKey}
      restore={float.restore}
      keyHeight={keyHeight}
      disabled={busy !== null}
      onEnter={takeOver}
    />
  );
  const buttons = (
    <View style={styles.buttons}>
      <GhostButton disabled={busy !== null} onPress={props.onBack}>
        {t('common.back')}
      </GhostButton>
      <PrimaryCta
        testID="take-over"
        label={t(
          float.isGiven ? (isOwn ? 'shiftJoin.join' : 'shift.takeover.submit') : 'shift.takeover.countFirst',
        )}
        busy={busy === (isOwn ? 'join' : 'takeover')}
        disabled={!float.isGiven}
        onPress={takeOver}
        style={styles.main}
      />
    </View>
  );
  const about = isOwn
    ? { title: t('shiftJoin.ownDrawer'), lead: t('shiftJoin.ownDrawerLead') }
    : { title: t('shift.takeover.title'), lead: t('shift.takeover.lead') };
  if (isPhone) {
    return (
      <PhonePadForm
        testID="take-over-shift"
        about={<GateTitle {...about} />}
        amount={<View style={styles.figures}>{figures}</View>}
        keys={keys}
        foot={buttons}
      />
    );
  }
  return (
    <GateCard
      testID="take-over-shift"
      {...about}
      foot={
        <>
          {figures}
          {keys(56)}
          {buttons}
        </>
      }
    />
  );
}

function Difference({ counted, expected }: { counted: number; expected: number | null }) {
  const t = useT();
  const theme = useThemeOnly();
  const difference = takeoverDifference(counted, expected);
  // An empty field is no shortage.
  if (!difference || counted === 0) return null;
  const amt = formatIDR(Math.abs(difference.diff));
  const shown = {
    match: { tone: theme.tonesGreen, icon: I.Check, text: t('shift.priorClosed.cocok') },
    over: { tone: theme.tonesGold, icon: I.Info, text: t('shift.priorClosed.overTpl', { amt }) },
    short: { tone: theme.tonesRose, icon: I.Info, text: t('shift.priorClosed.shortTpl', { amt }) },
  };
  return <NoteRow {...shown[difference.tone]} />;
}

function ErrorNote({ text }: { text: string | null }) {
  const { tonesRose } = useThemeOnly();
  return text && <NoteRow tone={tonesRose} icon={I.AlertTri} text={text} alert />;
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: 12 },
  main: { flex: 1 },
  figures: { gap: 12, paddingHorizontal: 16 },
});
