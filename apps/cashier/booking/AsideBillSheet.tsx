import { StyleSheet } from 'react-native';
import type { ActiveTab } from '../api/bills/tabsView';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { ButtonSheet } from '../kit/modal/ButtonSheet';
import { Text } from '../kit/text/Text';

/** A large party sits down, and one of its other tables has a bill: what they have paid ahead must reach nobody else. */
export function AsideBillSheet({
  bill,
  guestName,
  onAnswer,
  onClose,
}: {
  bill: ActiveTab;
  guestName: string;
  onAnswer: (isTheirs: boolean) => void;
  onClose: () => void;
}) {
  const t = useT();
  return (
    <ButtonSheet
      title={t('seat.bill.title', { code: bill.table_code ?? '' })}
      width={440}
      onClose={onClose}
      beside={
        <GhostButton onPress={() => onAnswer(false)} style={styles.button}>
          {t('seat.bill.others')}
        </GhostButton>
      }
      label={t('seat.bill.theirs')}
      onPress={() => onAnswer(true)}
    >
      <Text style={styles.text}>{t('seat.bill.question', { guest: guestName })}</Text>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  text: { paddingBottom: 8, fontSize: 15, lineHeight: 21 },
  button: { flex: 1 },
});
