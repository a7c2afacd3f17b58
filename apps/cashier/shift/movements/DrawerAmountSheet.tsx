import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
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
    <ButtonSheet
      title={props.title}
      subtitle={props.about}
      busy={busy}
      onClose={props.onClose}
      {...props.save}
      inactive={typed === ''}
      onPress={onSave}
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
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  parts: { gap: 10, paddingBottom: 8 },
});
