/*
 * Lays out a member's balance, its notes and its entries in one sheet, with the possible
 * corrections as buttons in the footer. The caller supplies the figure, the texts and the handlers
 * ready made; the only state kept here is how many rows are visible.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { IconButton } from '../../kit/controls/IconButton';
import { ShowMoreRow } from '../../kit/controls/ShowMoreRow';
import { I, type IconComponent } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { SubText } from '../../kit/text/Text';
import { RecordRow } from '../book/RecordRow';

/**
 * Rows visible before somebody asks for the rest.
 */
const SHOWN = 8;

export interface LedgerRow {
  id: string;
  title: string;
  /**
   * Falsy parts are allowed, so a caller can write a condition in place; they are passed on to the
   * row as they are.
   */
  sub: readonly (string | false | null | undefined)[];
  amount: number | string;
  /** Prints its receipt once more. */
  onPrint?: (() => void) | undefined;
}

/** What a member has, how it came and went, and the way to correct it. */
export function LedgerSheet(props: {
  title: string;
  figure: ReactNode;
  /**
   * A `false` note draws nothing. The text serves as the React key, so no two notes may read the
   * same.
   */
  notes: readonly (string | false)[];
  rows: readonly LedgerRow[];
  /**
   * The label is the key as well as the text and must differ between actions. With an empty list
   * there is no footer.
   */
  actions: readonly { label: string; icon: IconComponent; disabled?: boolean; onPress: () => void }[];
  onClose: () => void;
}) {
  const t = useT();
  // Grows in one step: of 20 rows 8 are drawn and 12 are offered, and a tap sets this to 20. An
  // entry that arrives after that is row 21 and waits behind the offer again.
  const [shown, setShown] = useState(SHOWN);
  const { rows, actions } = props;
  return (
    <ModalSheet
      title={props.title}
      onClose={props.onClose}
      footer={
        actions.length > 0 && (
          <View style={styles.actions}>
            {actions.map(({ label, ...action }) => (
              <GhostButton key={label} {...action} style={styles.action}>
                {label}
              </GhostButton>
            ))}
          </View>
        )
      }
    >
      <View style={styles.body}>
        {props.figure}
        {props.notes.map(
          (note) =>
            note && (
              <SubText key={note} style={styles.note}>
                {note}
              </SubText>
            ),
        )}
        <View style={styles.rows}>
          {rows.slice(0, shown).map(({ id, onPrint, ...row }) => (
            <RecordRow
              key={id}
              {...row}
              after={
                onPrint && (
                  <IconButton
                    icon={I.Print}
                    label={`${t('txdetail.action.reprint')}: ${row.title}`}
                    onPress={onPrint}
                  />
                )
              }
            />
          ))}
          <ShowMoreRow count={rows.length - shown} onPress={() => setShown(rows.length)} />
        </View>
      </View>
    </ModalSheet>
  );
}

/**
 * Exported because the figure is drawn by the caller. Tabular digits share one width, so the
 * number doesn't jitter as it changes.
 */
export const ledgerFigure = StyleSheet.create({
  figure: { fontSize: 34, lineHeight: 42, fontWeight: '800', fontVariant: ['tabular-nums'] },
}).figure;

const styles = StyleSheet.create({
  body: { paddingTop: 8 },
  note: { fontSize: 14, lineHeight: 20 },
  rows: { marginTop: 12 },
  actions: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  action: { flexGrow: 1 },
});
