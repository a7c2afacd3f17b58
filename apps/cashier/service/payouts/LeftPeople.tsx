import type { PayoutBalance } from '@meradin/wire/service/staffPayouts';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { ServicePerson } from '../people/useServiceStaff';
import { BalanceRow } from './BalanceRow';

/**
 * Whoever works here no more and is owed nothing: one tap further, since they may come back. What they were paid ahead
 * waits with them, and no longer counts against what the others still get.
 */
export function LeftPeople(props: {
  people: readonly { person: ServicePerson; balance: PayoutBalance | undefined }[];
  onEdit: (person: ServicePerson) => void;
  /** To the account of somebody who has one. */
  onOpen: (person: ServicePerson) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const [isOpen, setOpen] = useState(false);
  if (props.people.length === 0) return null;
  const Arrow = isOpen ? I.ChevronU : I.ChevronD;
  return (
    <>
      <Press expanded={isOpen} onPress={() => setOpen(!isOpen)} style={styles.head}>
        <SubText style={styles.title}>{`${t('people.left')} (${props.people.length})`}</SubText>
        <Arrow size={18} color={theme.textMuted} />
      </Press>
      {isOpen &&
        props.people.map(({ person, balance }) => {
          const ahead = balance && balance.owed_minor < 0 ? balance : undefined;
          return (
            <BalanceRow
              key={person.id}
              person={person}
              balance={ahead}
              isOff
              isWide={false}
              selected={false}
              onPress={() => (ahead ? props.onOpen : props.onEdit)(person)}
            />
          );
        })}
    </>
  );
}

const styles = StyleSheet.create({
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 6, paddingHorizontal: 16 },
  title: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
});
