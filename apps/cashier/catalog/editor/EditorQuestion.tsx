/*
 * Lays a question out as a sheet with yes and no, and leaves it to the caller to close it through
 * `open`. The optional third button runs its own `onPress` and gives no answer.
 */
import { StyleSheet } from 'react-native';
import { GhostButton } from '../../kit/controls/GhostButton';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { SubText } from '../../kit/text/Text';

/** Yes or no, before something that can't be taken back easily. */
export function EditorQuestion(props: {
  open: boolean;
  title: string;
  body: string;
  yes: string;
  no: string;
  /**
   * Colours the yes button; the third button has a tone of its own.
   */
  tone?: 'danger';
  /**
   * Gets false from the no button and from closing the sheet alike, so a caller must treat both as
   * “do nothing”.
   */
  onAnswer: (yes: boolean) => void;
  /** Something less than yes. */
  instead?: { label: string; tone?: 'danger'; onPress: () => void } | undefined;
}) {
  const { onAnswer } = props;
  return (
    <ButtonSheet
      open={props.open}
      onClose={() => onAnswer(false)}
      title={props.title}
      titleLines={3}
      beside={
        <GhostButton onPress={() => onAnswer(false)} style={styles.share}>
          {props.no}
        </GhostButton>
      }
      label={props.yes}
      tone={props.tone}
      onPress={() => onAnswer(true)}
    >
      <SubText style={styles.body}>{props.body}</SubText>
      {props.instead && (
        <GhostButton tone={props.instead.tone} onPress={props.instead.onPress} style={styles.instead}>
          {props.instead.label}
        </GhostButton>
      )}
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  share: { flex: 1 },
  instead: { marginTop: 16 },
  body: { fontSize: 15, lineHeight: 22 },
});
