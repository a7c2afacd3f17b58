/*
 * Shows the sheet on which the units of a returned parcel are divided among the outcomes. All that
 * is entered lives in the returnDraft store, not in the components: steppers and fields call its
 * setters, and the new draft comes back down as props. The sheet is there as long as the store
 * holds a draft. Saving goes through saveReturn, which empties the store on success and otherwise
 * leaves the failure in the draft to be shown here.
 */
import type { ReturnLine } from '@meradin/wire/marketplace/marketplaceOrders';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { TextField } from '../../kit/form/TextField';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { ProblemText } from '../../kit/text/ProblemText';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useStore } from '../../platform/createStore';
import { shortNo } from '../deadlines';
import { usePlatformName } from '../platforms';
import { chosenOf, hasChosen, lineName, NONE, OUTCOMES, outcomeTexts, remainingOf } from './outcome';
import {
  closeReturn,
  type ReturnDraft,
  returnDraft,
  saveReturn,
  setAllGood,
  setCaseNo,
  setUnits,
} from './returnDraft';

/**
 * The field stops at this many characters; outcomeOf trims blanks at the ends only later, when
 * sending.
 */
const CASE_NO_MOST = 100;

/** Writes down what was in a parcel that came back. */
export function ReturnSheet() {
  const draft = useStore(returnDraft);
  // Sheet is a component of its own so that its hooks run only with a draft at hand.
  return draft && <Sheet draft={draft} />;
}

function Sheet({ draft }: { draft: ReturnDraft }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const platform = usePlatformName()(draft.order.platform);
  const isOffline = useOnlineStatus() === 'offline';
  // Both flags are optional in the draft, and a missing one means no.
  const { task, picks, isSaving = false, isUnsure = false, failure } = draft;
  // While a save is under way or its fate is unknown, the figures must stay as they were sent. The
  // store refuses edits then as well; this makes the controls show it.
  const isLocked = isSaving || isUnsure;
  // Worked out anew from the picks at each render, so the summary follows every step of a counter.
  const texts = outcomeTexts(task, picks, platform, t);
  const save = async () => {
    // False needs no handling here: the draft then holds the failure, and the footer shows it.
    if (await saveReturn()) toast.show(t('mkord.ret.saved'), { tone: 'success' });
  };
  // The sheet can't be closed during a save. In the unsure state the button stays usable although
  // the fields are locked, as sending the same thing again is the way to an answer. It asks for at
  // least one chosen unit and a connection that isn't known to be offline.
  return (
    <ModalSheet
      width={560}
      title={t('mkord.ret.title')}
      subtitle={`${platform} · #${shortNo(draft.order.external_order_no)}`}
      onClose={isSaving ? undefined : closeReturn}
      footer={
        <View style={styles.foot}>
          {failure !== undefined && (
            <ProblemText style={styles.text}>
              {isUnsure ? t('mkord.ret.unsure') : translateApiError(failure, t)}
            </ProblemText>
          )}
          <PrimaryCta
            label={t(isUnsure ? 'mkord.ret.again' : 'mkord.ret.save')}
            busy={isSaving}
            disabled={!hasChosen(picks) || isOffline}
            onPress={() => void save()}
          />
          {isOffline && (
            <Text style={[styles.text, { color: theme.tonesGold.fg }]}>{t('mkord.till.needsInternet')}</Text>
          )}
        </View>
      }
    >
      {task.lines.some((line) => remainingOf(line) > 0) && (
        <GhostButton disabled={isLocked} onPress={setAllGood} style={styles.allGood}>
          {t('mkord.ret.allGood')}
        </GhostButton>
      )}
      {task.lines.map((line) => (
        <Line key={line.line_id} line={line} draft={draft} isLocked={isLocked} />
      ))}
      <SubText style={styles.label}>{t('mkord.ret.caseNo', { platform })}</SubText>
      <TextField
        value={draft.caseNo}
        maxLength={CASE_NO_MOST}
        editable={!isLocked}
        onChangeText={setCaseNo}
        accessibilityLabel={t('mkord.ret.caseNo', { platform })}
      />
      <View role="status" style={[styles.summary, { backgroundColor: theme.chip }]}>
        <SubText style={styles.text}>
          {t(texts.length > 0 ? 'mkord.ret.ifSaved' : 'mkord.ret.nothingChosen')}
        </SubText>
        {texts.map((text) => (
          <Text key={text} style={styles.text}>
            {text}
          </Text>
        ))}
      </View>
    </ModalSheet>
  );
}

/**
 * One line of the parcel: what was recorded earlier, and counters for what remains. When nothing
 * remains the counters go and only the record is shown.
 */
function Line(props: { line: ReturnLine; draft: ReturnDraft; isLocked: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const { line, draft, isLocked } = props;
  const remaining = remainingOf(line);
  // Outcomes without units are left out, so a line nobody has recorded yet shows no such text.
  const recorded = OUTCOMES.filter((outcome) => line.recorded[outcome] > 0).map((outcome) =>
    t(`mkord.ret.recorded.${outcome}`, { n: line.recorded[outcome] }),
  );
  // A line has no entry in picks until it is first touched.
  const pick = draft.picks[line.line_id] ?? NONE;
  // Units neither recorded earlier nor chosen now. Each counter may rise by just this much: with 5
  // remaining, 2 good and 1 damaged, 2 are left, so good may go up to 4 and damaged to 3. The
  // three together thus never exceed what remains, and moving a unit from one outcome to another
  // means lowering the first counter beforehand.
  const left = remaining - chosenOf(pick);
  return (
    <View style={[styles.line, { borderColor: theme.rowRule }]}>
      <View style={styles.head}>
        <Text style={styles.name}>{lineName(line)}</Text>
        <MutedText style={styles.left}>
          {remaining === 0 ? t('mkord.ret.allRecorded') : left > 0 ? t('mkord.ret.left', { n: left }) : ''}
        </MutedText>
      </View>
      {recorded.length > 0 && <MutedText style={styles.text}>{recorded.join(' · ')}</MutedText>}
      {remaining > 0 && (
        <View style={styles.outcomes}>
          {OUTCOMES.map((outcome) => (
            <View key={outcome} role="group" aria-label={t(`mkord.ret.${outcome}`)} style={styles.outcome}>
              <SubText numberOfLines={1} style={styles.text}>
                {t(`mkord.ret.${outcome}`)}
              </SubText>
              <CountStepper
                count={pick[outcome]}
                max={pick[outcome] + left}
                onChange={isLocked ? undefined : (units) => setUnits(line.line_id, outcome, units)}
              />
            </View>
          ))}
        </View>
      )}
    </View>
  );
}

/**
 * The outcome boxes have a fixed width, so the counters line up from one line to the next; where
 * they don't fit in one row they wrap, and rowGap parts the rows.
 */
const styles = StyleSheet.create({
  foot: { flex: 1, gap: 8 },
  text: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  allGood: { alignSelf: 'flex-start', marginTop: 12 },
  line: { gap: 4, paddingVertical: 16, borderBottomWidth: 1 },
  head: { flexDirection: 'row', alignItems: 'baseline', gap: 12 },
  name: { flex: 1, fontSize: 16, lineHeight: 21, fontWeight: '700' },
  left: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  outcomes: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    rowGap: 8,
    marginTop: 8,
  },
  // Three fit beside each other on the narrowest phones.
  outcome: { width: 108, gap: 6 },
  label: { marginTop: 16, marginBottom: 6, fontSize: 13, lineHeight: 18, fontWeight: '600' },
  summary: { gap: 2, marginTop: 16, padding: 14, borderRadius: 14 },
});
