/*
 * Lets somebody choose a group of business and a type in it, from tiles, by search or with a word
 * of their own. The choice lives with the caller: `pick` comes in, and each new choice goes out
 * whole through `onPick`. Kept here are only the query, whether all types are shown and whether
 * the group counts as said. Without a query the tiles are those of the chosen group; with one they
 * are the hits, followed by the offer to take the word as it stands.
 */
import {
  BUSINESS_GROUPS,
  BUSINESS_TYPES,
  type BusinessGroup,
  ownBusinessType,
  ownTypeWord,
} from '@meradin/domain/outlet/businessType';
import { businessTypeLabelKey } from '@meradin/domain/outlet/businessTypeNames';
import { searchBusinessTypes } from '@meradin/domain/outlet/businessTypeTerms';
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { TextField } from '../../../kit/form/TextField';
import { I, type IconComponent } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { SubText, Text } from '../../../kit/text/Text';
import { useFontScale } from '../../../kit/text/textScale';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import type { TypePick } from './setupSlots';
import { TypePicture } from './TypePicture';

/**
 * Typed by BusinessGroup, so a new group doesn't compile until it has an icon.
 */
const ICONS: Record<BusinessGroup, IconComponent> = {
  fnb: I.Plate,
  hiburan: I.Clock,
  retail: I.Store,
  service: I.Scissors,
};

/** As long as the server takes. */
const LONGEST_WORD = 50;
/**
 * Further hits are left out without a sign; a longer query brings them up.
 */
const MOST_HITS = 12;

const useIsNarrow = () => useWindowDimensions().width < 600;
/** Of the system's text size: beyond it, the words of a name wouldn't fit into half a phone. */
const TWO_COLUMNS_UP_TO = 1.15;

/** What somebody runs. A tap chooses and goes nowhere, so a wrong one costs nothing. */
export function TypePicker(props: {
  pick: TypePick;
  onPick: (pick: TypePick) => void;
  /**
   * With a single group no cards are drawn, so nobody can correct `pick.group` here: the caller
   * must have set it to that group.
   */
  groups?: readonly BusinessGroup[];
}) {
  const t = useT();
  const { pick, onPick, groups = BUSINESS_GROUPS } = props;
  const [query, setQuery] = useState('');
  // Set by the last tile and cleared by a tap on a group, so each group begins with its short
  // list.
  const [showsAll, setShowsAll] = useState(false);
  /** One stands there from the start: an own word says nothing of it. */
  const [isGroupSaid, setGroupSaid] = useState(pick.type !== '' || groups.length === 1);
  const isNarrow = useIsNarrow();
  const nameOf = (slug: (typeof BUSINESS_TYPES)[number]['slug']) => t(businessTypeLabelKey(slug));

  const ofGroup = BUSINESS_TYPES.filter(({ group }) => group === pick.group);
  // Hits may come from each group in `groups`, not just the chosen one, which is why a tile hands
  // over its own group. The filter runs before the cut to MOST_HITS, so a hit that isn't allowed
  // takes nobody's place.
  const hits = searchBusinessTypes(query, nameOf, pick.group).filter(({ group }) => groups.includes(group));
  // Types whose rank is null are missing from the short list. With ranks 1, 2, null, null and the
  // third type chosen, `leading` holds three: the two ranked ones and the chosen one, which would
  // otherwise vanish once the query is cleared.
  const isChosenShown = ofGroup.some(({ slug, rank }) => slug === pick.type && rank !== null);
  const leading = ofGroup.filter(
    ({ slug, rank }) => showsAll || rank !== null || (!isChosenShown && slug === pick.type),
  );
  const shown = query.trim() ? hits.slice(0, MOST_HITS) : leading;
  // The word inside a type that ownBusinessType has made. It labels a tile of its own, and a tap
  // on that tile puts the word back into the field to be changed.
  const own = ownTypeWord(pick.type);
  const word = query.trim();

  return (
    <View style={styles.page}>
      {groups.length > 1 && (
        <View role="radiogroup" aria-label={t('signup.vertical')} style={styles.groups}>
          {groups.map((group) => (
            <GroupCard
              key={group}
              group={group}
              isNarrow={isNarrow}
              selected={group === pick.group}
              onPress={() => {
                // From here on a typed word is offered for this group alone, not once for each
                // group.
                setGroupSaid(true);
                setShowsAll(false);
                // A query left standing would keep its hits in place of the new group's list.
                setQuery('');
                // A type belongs to its group, so another group empties it, while a second tap on
                // the same one keeps it. From `fnb` with a type chosen, `retail` gives `retail`
                // and "".
                onPick({ group, type: group === pick.group ? pick.type : '' });
              }}
            />
          ))}
        </View>
      )}
      <TextField
        value={query}
        onChangeText={setQuery}
        placeholder={t('businessKind.search')}
        accessibilityLabel={t('businessKind.search')}
        prefixIcon={I.Search}
        purpose="search"
        maxLength={LONGEST_WORD}
        size="lg"
      />
      <View role="radiogroup" aria-label={t('businessKind.title')} style={styles.types}>
        {own && !word && (
          <TypeTile
            type={pick.type}
            isShop={pick.group === 'retail'}
            label={own}
            selected
            onPress={() => setQuery(own)}
          />
        )}
        {shown.map(({ slug, group }) => (
          <TypeTile
            key={slug}
            type={slug}
            label={nameOf(slug)}
            selected={slug === pick.type}
            onPress={() => onPick({ group, type: slug })}
          />
        ))}
        {word !== '' &&
          (isGroupSaid ? [pick.group] : groups).map((group) => (
            <TypeTile
              key={group}
              label={
                isGroupSaid
                  ? t('businessKind.ownTpl', { word })
                  : t('businessKind.ownAsTpl', { word, group: t(`businessKind.${group}`) })
              }
              selected={own === word && group === pick.group}
              onPress={() => {
                // The tile names its group, so choosing it settles the group as well.
                setGroupSaid(true);
                onPick({ group, type: ownBusinessType(group, word) });
                // The tile of an own word is drawn only without a query, so the field must be
                // empty for the choice to show there.
                setQuery('');
              }}
            />
          ))}
        {!word && !showsAll && ofGroup.length > leading.length && (
          <TypeTile
            label={t('businessKind.allTpl', { count: ofGroup.length })}
            onPress={() => setShowsAll(true)}
          />
        )}
      </View>
    </View>
  );
}

/**
 * A narrow window drops the second line and puts the icon beside the name. Two cards then share a
 * row: at 360 wide, twice 46% and the gap of 8 make about 339.
 */
function GroupCard(props: {
  group: BusinessGroup;
  selected: boolean;
  isNarrow: boolean;
  onPress: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { group, selected, isNarrow } = props;
  const Icon = ICONS[group];
  const label = t(`businessKind.${group}`);
  return (
    <Press
      role="radio"
      checked={selected}
      label={label}
      onPress={props.onPress}
      style={[
        isNarrow ? styles.smallGroup : styles.group,
        { borderColor: theme.chipBorder },
        selected && { borderColor: theme.text, backgroundColor: theme.chip },
      ]}
    >
      <Icon size={isNarrow ? 20 : 24} color={theme.text} />
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.groupName}>
          {label}
        </Text>
        {!isNarrow && (
          <SubText numberOfLines={2} style={styles.sub}>
            {t(`businessKind.${group}.sub`)}
          </SubText>
        )}
      </View>
    </Press>
  );
}

/** The last has no `selected`: it only shows more of them. */
function TypeTile(props: {
  /**
   * Without it there is no picture, as on the tile that offers a typed word and the one that shows
   * all.
   */
  type?: string;
  isShop?: boolean;
  label: string;
  /**
   * False and undefined differ: false is a radio that isn't chosen, undefined is no radio at all
   * and gets the paler text.
   */
  selected?: boolean;
  onPress: () => void;
}) {
  const theme = useThemeOnly();
  const isNarrow = useIsNarrow();
  // Matters on narrow windows only, where it turns two columns of 48% into one of 100%. Wide ones
  // keep three of 31%, which leaves 7% for two gaps of 8.
  const hasLargeText = useFontScale() > TWO_COLUMNS_UP_TO;
  const { label, selected } = props;
  return (
    <Press
      {...(selected !== undefined && { role: 'radio' as const, checked: selected })}
      label={label}
      onPress={props.onPress}
      style={[
        styles.type,
        { backgroundColor: theme.chip, borderColor: theme.chip },
        { flexBasis: isNarrow ? (hasLargeText ? '100%' : '48%') : '31%' },
        selected && { backgroundColor: theme.surface, borderColor: theme.text },
      ]}
    >
      {props.type && <TypePicture type={props.type} isShop={props.isShop} />}
      <Text numberOfLines={3} style={[styles.typeName, selected === undefined && { color: theme.textSub }]}>
        {label}
      </Text>
      {/* On a phone the name needs its room, and the border says it. */}
      {selected && !isNarrow && <I.Check size={18} color={theme.text} />}
    </Press>
  );
}

/**
 * Cards and tiles have a border of 2 whether chosen or not. Only its colour changes, so a choice
 * doesn't make the border push anything aside.
 */
const styles = StyleSheet.create({
  page: { gap: 12 },
  groups: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  group: {
    flexGrow: 1,
    flexBasis: 150,
    gap: 8,
    minHeight: 96,
    padding: 12,
    borderRadius: 18,
    borderWidth: 2,
  },
  smallGroup: {
    flexGrow: 1,
    flexBasis: '46%',
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 14,
    borderWidth: 2,
  },
  texts: { flexShrink: 1, minWidth: 0 },
  groupName: { fontSize: 15, lineHeight: 19, fontWeight: '700' },
  sub: { fontSize: 12.5, lineHeight: 16 },
  types: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  type: {
    flexGrow: 1,
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingVertical: 6,
    paddingHorizontal: 14,
    borderRadius: 14,
    borderWidth: 2,
  },
  typeName: { flex: 1, fontSize: 15, lineHeight: 19, fontWeight: '600' },
});
