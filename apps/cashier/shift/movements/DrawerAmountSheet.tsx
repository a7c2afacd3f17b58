import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCloseSize } from '../close/closeSize';
import { NoteRow } from '../NoteRow';
import { AmountEntry } from './AmountEntry';

/** Asks for one amount that lies in the drawer. */
export function DrawerAmountSheet(props: {
  title: string;
  about: string;
  typed: string;
  proposed?: number;
  wasTyped?: boolean;
  onType: (digits: string) => void;
  save: { testID: string; label: string; amount?: number | undefined };
  busy: boolean;
  problem: string | null;
  onSave: () => void;
  onClose: () => void;
  /** Below the keys. */
  children?: ReactNode;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const size = useCloseSize();
  const { typed, busy, problem, onSave } = props;
  return (
    <ModalSheet
      open
      title={props.title}
      subtitle={props.about}
      onClose={busy ? undefined : props.onClose}
      footer={
        <PrimaryCta
          {...props.save}
          inactive={typed === ''}
          busy={busy}
          onPress={onSave}
          style={styles.fill}
        />
      }
    >
      <View style={styles.parts}>
        {problem && <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={problem} alert />}
        <AmountEntry
          label={t('till.amount')}
          typed={typed}
          proposed={props.proposed}
          wasTyped={props.wasTyped}
          onType={props.onType}
          onEnter={onSave}
          keyHeight={size.isPhone ? size.keyHeight : 60}
          room={size.isPhone ? size.room : 440}
          disabled={busy}
        />
        {props.children}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  parts: { gap: 10, paddingBottom: 8 },
});
