/*
 * Shows the searchable member list and the detail of one member, side by side or, with one pane,
 * on a page above the list. The query and the filter go to `useMembers`, which supplies the rows;
 * the chosen member is kept separately, so they can stay open after leaving those rows. A choice
 * comes from a pressed row, from a member just made or from a request by another screen. After a
 * change in the detail or a new member, the list is read again.
 */
import { customerMatchesQuery } from '@meradin/domain/customers/matchCustomer';
import { builtInTier } from '@meradin/domain/customers/tiers';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { useCallback, useEffect, useRef, useState } from 'react';
import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { ListSearch } from '../../kit/form/ListSearch';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { NothingChosen } from '../../kit/notice/NothingChosen';
import { NothingYet } from '../../kit/notice/NothingYet';
import { PhonePage } from '../../kit/phone/PhonePage';
import { useHasOnePane } from '../../kit/phone/useHasOnePane';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Tray } from '../../kit/Tray';
import { MutedText } from '../../kit/text/Text';
import { useArrowKeys } from '../../platform/arrowKeys';
import { useStore } from '../../platform/createStore';
import { NewMember } from '../picker/NewMember';
import { useLoyaltyProgram } from '../points/usePoints';
import { MemberDetail } from './MemberDetail';
import { MEMBER_ROW, MemberRow } from './MemberRow';
import { requestedMember } from './memberRequest';
import { type MemberFilter, useMembers, useTiers } from './useMembers';

/**
 * These chips stand before the shop's tiers and take their labels from the filter texts. A tier
 * key is translated if it is built in, else shown as it is.
 */
const KINDS = ['all', 'debt', 'saldo'];

/** Everybody whom the shop knows by name, and beside the list what one of them owes and buys. */
export function MembersView() {
  const t = useT();
  const hasOnePane = useHasOnePane();
  const isPhone = useIsPhone();
  const { width } = useWindowDimensions();
  const [query, setQuery] = useState('');
  const [filter, setFilter] = useState<MemberFilter>('all');
  // `get` is passed, not called: React runs it once for the first render, so a member requested
  // before this view was mounted is open at once.
  const [chosen, choose] = useState<ListedCustomer | null>(requestedMember.get);
  const asked = useStore(requestedMember);
  // Serves requests that arrive while the view is already mounted. Setting the store back to null
  // uses the request up: otherwise the same member would open again at the next mount. The effect
  // then runs once more and stops at the check.
  useEffect(() => {
    if (!asked) return;
    choose(asked);
    requestedMember.set(null);
  }, [asked]);
  const [isNew, setNew] = useState(false);
  const { members, isOld, isRead, read, more, isCut } = useMembers(query, filter);
  const tiers = useTiers();
  const showsPoints = useLoyaltyProgram() !== null;
  // Whoever has just paid isn't among the debtors any more, but still stands there with their receipt.
  const open = members.find(({ id }) => id === chosen?.id) ?? chosen;
  // Rows know only an id, so the member is looked up here. The function changes only with
  // `members`; a new one at each keystroke would make all memoized rows draw again.
  const onOpen = useCallback(
    (id: string) => choose(members.find((member) => member.id === id) ?? null),
    [members],
  );
  const close = () => choose(null);
  // Typing closes the open member as soon as the text no longer fits them. The test uses the new
  // `text`, since `query` still holds the old one until the next render.
  const lookFor = (text: string) => {
    setQuery(text);
    // It is the last customer's. Whoever has just paid stays: nobody has typed anything else.
    if (open && !customerMatchesQuery(open, text)) close();
  };
  const rows = useRef<FlatList<ListedCustomer>>(null);
  useArrowKeys(rows);
  // Beside nothing there is nothing to show.
  const isEmpty = isRead && members.length === 0 && !open && query.trim() === '' && filter === 'all';
  // The key gives each member a fresh detail, so no state of the previous one is carried over.
  // With nobody open this is null, which lets the pane below fall back to its hint.
  const detail = open && <MemberDetail key={open.id} member={open} onChanged={read} />;

  const list = (
    <Tray>
      <View style={styles.head}>
        <ListSearch
          value={query}
          onChange={lookFor}
          label={t('memberSheet.search')}
          hint={isPhone ? t('rules.search') : undefined}
        />
        <GhostButton icon={I.Plus} accessibilityLabel={t('customerSearch.new')} onPress={() => setNew(true)}>
          {t('members.add')}
        </GhostButton>
      </View>
      <ChipRow inset={16} style={styles.filters}>
        {[...KINDS, ...tiers].map((key) => (
          <FilterChip
            key={key}
            label={
              KINDS.includes(key) ? t(`members.filter.${key}`) : builtInTier(key) ? t(`tier.${key}`) : key
            }
            active={filter === key}
            onPress={() => setFilter(key)}
          />
        ))}
      </ChipRow>
      {isOld && <MutedText style={styles.note}>{t('members.fromDevice')}</MutedText>}
      <FlatList
        ref={rows}
        data={members}
        keyExtractor={({ id }) => id}
        getItemLayout={(_all, index) => ({ length: MEMBER_ROW, offset: MEMBER_ROW * index, index })}
        renderItem={({ item }) => (
          <MemberRow
            member={item}
            selected={!hasOnePane && item.id === open?.id}
            showsPoints={showsPoints}
            onPress={onOpen}
          />
        )}
        initialNumToRender={12}
        onEndReached={more}
        ListFooterComponent={
          isCut ? <MutedText style={styles.none}>{t('members.moreThere')}</MutedText> : null
        }
        windowSize={5}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.rows}
        ListEmptyComponent={
          isEmpty ? (
            <NothingYet icon={I.Users} title={t('members.empty')}>
              <PrimaryCta
                size="md"
                icon={I.Plus}
                label={t('customerSearch.new')}
                onPress={() => setNew(true)}
              />
            </NothingYet>
          ) : (
            <MutedText style={styles.none}>{isRead ? t('memberSheet.none') : ''}</MutedText>
          )
        }
      />
    </Tray>
  );

  // With two panes the list takes 40% of the width, up to 480: a window of 1000 gives 400, one of
  // 1280 would give 512 and gets 480. In an empty shop the list has the whole width and no second
  // pane is drawn.
  return (
    <View style={styles.work}>
      {/* The same view with and without members: the search in it keeps the focus. */}
      <View style={hasOnePane || isEmpty ? styles.pane : { width: Math.min(480, width * 0.4) }}>{list}</View>
      {hasOnePane ? (
        <PhonePage open={open !== null} title={t('sidebar.member')} onClose={close}>
          {detail}
        </PhonePage>
      ) : (
        !isEmpty && (
          <View style={styles.pane}>
            {detail ?? (members.length > 0 && <NothingChosen icon={I.Users} text={t('members.pick')} />)}
          </View>
        )
      )}
      <ModalSheet open={isNew} title={t('customerSearch.new')} onClose={() => setNew(false)}>
        <NewMember
          hasTime
          typed={query}
          onMade={(made) => {
            // The new member isn't in `members` yet, so until the reading is done the detail shows
            // the object handed over here.
            setNew(false);
            choose(made);
            void read();
          }}
        />
      </ModalSheet>
    </View>
  );
}

/**
 * `rows` has no padding at the top: the list computes the offset of a row as its index times
 * `MEMBER_ROW`, 720 for the eleventh, and a gap above the first would shift them all.
 */
const styles = StyleSheet.create({
  work: { flex: 1, flexDirection: 'row', minHeight: 0 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8, padding: 16, paddingTop: 12, paddingBottom: 8 },
  filters: { marginBottom: 12 },
  note: { paddingHorizontal: 16, paddingBottom: 8, fontSize: 13, lineHeight: 18 },
  rows: { paddingHorizontal: 16, paddingBottom: 24 },
  none: { paddingVertical: 48, fontSize: 15, lineHeight: 21, textAlign: 'center' },
  pane: { flex: 1, minWidth: 0, minHeight: 0 },
});
