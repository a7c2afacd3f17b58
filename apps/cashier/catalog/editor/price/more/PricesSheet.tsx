/*
 * Gives the price sheets one frame: the caller's list and form as the body, the last error below
 * them, and the add button in the footer. The caller decides through onAdd whether there is
 * something to send. While a write is running the sheet can be neither closed nor left by going
 * back, so its outcome is still seen here.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { translateApiError } from '../../../../api/http/translateApiError';
import { PrimaryCta } from '../../../../kit/controls/PrimaryCta';
import { ModalSheet } from '../../../../kit/modal/ModalSheet';
import { ProblemText } from '../../../../kit/text/ProblemText';
import { useEditorText } from '../../useEditorText';

/** A list of prices, with a form for one more. */
export function PricesSheet(props: {
  title: string;
  hint?: string;
  /**
   * Null means no error; undefined would be shown as one.
   */
  error: unknown;
  busy: boolean;
  onClose: () => void;
  onBack?: () => void;
  /**
   * Without it there is no footer at all, so what is passed as beside isn't shown either.
   */
  addLabel?: string;
  /** Missing while there is nothing to send. */
  onAdd?: () => void;
  /** Beside the main button. */
  beside?: ReactNode;
  children: ReactNode;
}) {
  const t = useEditorText();
  const { busy, error } = props;
  return (
    <ModalSheet
      title={props.title}
      subtitle={props.hint}
      subtitleLines={3}
      width={520}
      onClose={busy ? undefined : props.onClose}
      onBack={busy ? undefined : props.onBack}
      footer={
        props.addLabel && (
          <>
            {props.beside}
            <PrimaryCta
              label={props.addLabel}
              busy={busy}
              disabled={!props.onAdd}
              onPress={props.onAdd}
              style={styles.add}
            />
          </>
        )
      }
    >
      {props.children}
      {error !== null && (
        <ProblemText style={styles.error}>{translateApiError(error, t, 'morePrices.failed')}</ProblemText>
      )}
    </ModalSheet>
  );
}

/**
 * The main button takes the width that is left beside the other one.
 */
const styles = StyleSheet.create({ add: { flex: 1 }, error: { fontSize: 14, lineHeight: 20 } });
