/*
 * Finds the people whom a text typed at the door may mean, and lists them. Two sources are joined
 * into one list without doubles: the outlet's own membership rows and the wider customer search.
 * The list comes in as a prop, since the view that holds the text also reads it when Enter is
 * pressed. Below the hits there is a way to add somebody new, once the search has ended.
 */
import { formatMemberPhone } from '@meradin/domain/customers/formatMemberPhone';
import { useDeferredValue, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCustomerSearch } from '../../customers/picker/useCustomerSearch';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { findDoorMembers } from '../members/findMembers';
import type { OutletMembers } from '../members/useOutletMembers';
import { statusLine } from '../status/statusLine';
import type { Spoken } from './doorTexts';

interface Found {
  customerId: string;
  name: string;
  phone: string | null;
}

interface Results {
  people: readonly Found[];
  isAsking: boolean;
  /** The server couldn't be asked: there may be others. */
  isFailed: boolean;
}

/**
 * Cuts the joined list, not each source. With 7 members and 6 others found, all 7 members stay and
 * 3 of the others follow.
 */
const MOST = 10;

/** Members first, by name, number or phone; then everybody else whom the business knows. */
export function useDoorResults(query: string, { rows }: OutletMembers): Results {
  // Typing stays quick because the list may lag behind the field for a moment. Both searches take
  // this deferred text, so that the two halves of the list go by the same words.
  const typed = useDeferredValue(query);
  const { found, isAsking, isFailed } = useCustomerSearch(typed);
  return useMemo(() => {
    // Spaces alone count as nothing typed. Whatever the customer search still reports is left
    // aside then, its failure too.
    if (!typed.trim()) return { people: [], isAsking: false, isFailed: false };
    const members = findDoorMembers(rows, typed);
    // A member can turn up in the customer search as well. Without this set they would stand in
    // the list twice, under the same React key.
    const known = new Set(members.map(({ customerId }) => customerId));
    const others = found
      .filter(({ id }) => !known.has(id))
      .map(({ id: customerId, name, phone }) => ({ customerId, name, phone }));
    return { people: [...members, ...others].slice(0, MOST), isAsking, isFailed };
  }, [typed, rows, found, isAsking, isFailed]);
}

/**
 * The foot waits until the search has ended, so nobody is called unknown, and no new member
 * offered, while an answer is still due. After a failed search the note stands even below people
 * who were found, because the list may be incomplete; with no failure it shows only when the list
 * is empty.
 */
export function DoorResults(props: {
  results: Results;
  members: OutletMembers;
  spoken: Spoken;
  onPick: (person: Found) => void;
  onNew: () => void;
}) {
  const { results, members, spoken } = props;
  const { t } = spoken;
  const theme = useThemeOnly();
  return (
    <View style={styles.list}>
      {results.people.map((person) => (
        <Press
          key={person.customerId}
          label={person.name}
          onPress={() => props.onPick(person)}
          style={[styles.row, { backgroundColor: theme.surface }]}
        >
          <View style={styles.texts}>
            <Text numberOfLines={1} style={styles.name}>
              {person.name}
            </Text>
            {/* Of several with one name, the day on which it ends tells who it is. */}
            <MutedText style={styles.about}>
              {statusLine(members.rowsFor(person.customerId), spoken)}
            </MutedText>
          </View>
          <SubText numberOfLines={1} style={styles.phone}>
            {person.phone ? formatMemberPhone(person.phone) : ''}
          </SubText>
          <I.Chevron size={18} color={theme.textMuted} />
        </Press>
      ))}
      {!results.isAsking && (
        <View style={styles.foot}>
          {(results.people.length === 0 || results.isFailed) && (
            <SubText style={styles.none}>
              {t(results.isFailed ? 'mbr.door.notSearched' : 'mbr.door.nobody')}
            </SubText>
          )}
          <GhostButton icon={I.UserPlus} onPress={props.onNew}>
            {t('mbr.door.newMember')}
          </GhostButton>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: 8 },
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 10,
    paddingHorizontal: 16,
    borderRadius: 14,
  },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '600' },
  about: { fontSize: 13, lineHeight: 18 },
  phone: { fontSize: 14, lineHeight: 18, fontVariant: ['tabular-nums'] },
  foot: { alignItems: 'center', gap: 12, paddingVertical: 16 },
  none: { fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
