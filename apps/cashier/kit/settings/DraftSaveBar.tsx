/*
 * Shows the state of a draft at the left and, while there is something to save, the buttons to
 * reset and save it at the right. The caller owns the draft: `dirty`, `busy`, `offline` and
 * `problem` come in as props, and the taps go back through `onReset` and `onSave`. A problem takes
 * the place of the usual state line, except offline, where `DraftState` speaks instead.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../controls/GhostButton';
import { PrimaryCta } from '../controls/PrimaryCta';
import { ProblemText } from '../text/ProblemText';
import { MutedText, Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import { StatusLabel } from './StatusLabel';

export interface DraftSaveBarProps {
  /**
   * Without it the detail and both buttons are left out, and only the state line or a problem
   * remains.
   */
  dirty: boolean;
  /**
   * While a save is running, a tap on reset is dropped, so the draft is not thrown away under it.
   */
  busy: boolean;
  /**
   * Must be true, and `offline` not set, for the save button to be enabled; resetting depends on
   * neither.
   */
  canSave: boolean;
  onReset: () => void;
  onSave: () => void;
  offline?: boolean;
  /** What is about to change, in a line. */
  detail?: string;
  /** Why it could not be saved. */
  problem?: string | null;
  testID?: string;
}

/** The foot of an editor whose changes are saved on demand. */
export function DraftSaveBar({ dirty, busy, offline, ...props }: DraftSaveBarProps) {
  const theme = useThemeOnly();
  const t = useT();
  return (
    <View
      testID={props.testID}
      style={[styles.bar, { backgroundColor: theme.modalSurface, borderColor: theme.surfaceBorder }]}
    >
      <View style={styles.state}>
        {props.problem && !offline ? (
          <ProblemText style={[styles.text, styles.strong]}>{props.problem}</ProblemText>
        ) : (
          <DraftState dirty={dirty} offline={offline} />
        )}
        {dirty && props.detail ? (
          <MutedText numberOfLines={1} style={styles.text}>
            {props.detail}
          </MutedText>
        ) : null}
      </View>
      {dirty && (
        <View style={styles.buttons}>
          <GhostButton onPress={() => !busy && props.onReset()}>{t('draftBar.reset')}</GhostButton>
          <PrimaryCta
            size="md"
            label={t(busy ? 'draftBar.saving' : 'draftBar.save')}
            busy={busy}
            disabled={!props.canSave || offline}
            onPress={props.onSave}
            style={styles.save}
          />
        </View>
      )}
    </View>
  );
}

/**
 * The order of the checks matters: a draft without changes reads as clean even offline, since
 * nothing waits to be sent. With `dirty` false and `offline` true the text is `draftBar.clean`;
 * with both true it is `draftBar.offline`.
 */
function DraftState({ dirty, offline }: { dirty: boolean; offline?: boolean }) {
  const { tonesGold } = useThemeOnly();
  const t = useT();
  if (!dirty) return <MutedText style={styles.text}>{t('draftBar.clean')}</MutedText>;
  if (offline) return <Text style={[styles.text, { color: tonesGold.fg }]}>{t('draftBar.offline')}</Text>;
  return <StatusLabel label={t('draftBar.dirty')} dot={tonesGold.border} color={tonesGold.fg} shrink />;
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 12,
    minHeight: 68,
    paddingVertical: 12,
    paddingHorizontal: 16,
    borderTopWidth: 1,
  },
  // Takes nearly all the room beside the buttons; on a line of their own they span it.
  state: { flexGrow: 1000, flexBasis: 160, maxWidth: '100%' },
  text: { fontSize: 13, lineHeight: 18 },
  strong: { fontWeight: '600' },
  buttons: { flexDirection: 'row', flexGrow: 1, gap: 8 },
  save: { flexGrow: 1, minWidth: 190 },
});
