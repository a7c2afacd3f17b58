import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { ServicePerson } from '../people/useServiceStaff';
import { BalanceRow } from './BalanceRow';

/** Whoever works here no more and is owed nothing: one tap further, since they may come back. */
export function LeftPeople(props: {
  people: readonly ServicePerson[];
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
        <Text style={[styles.title, { color: theme.textSub }]}>
          {`${t('people.left')} (${props.people.length})`}
        </Text>
        <Arrow size={18} color={theme.textMuted} />
      </Press>
      {isOpen &&
        props.people.map((person) => (
          <BalanceRow
            key={person.id}
            person={person}
            balance={undefined}
            isOff
            isWide={false}
            selected={false}
            onPress={() => props.onOpen(person)}
          />
        ))}
    </>
  );
}

const styles = StyleSheet.create({
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 6, paddingHorizontal: 16 },
  title: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
});
