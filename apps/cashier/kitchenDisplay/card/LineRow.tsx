/*
 * Draws one line of a ticket: a quantity badge, then the name, a change of quantity, the variant,
 * the options by question and the note. Options pass through two steps: `groupedOptions` gathers
 * them by question, and `modifierEmphasis` cuts each name into runs that are coloured by their
 * meaning. Nothing is kept between renders, and parts without content are left out.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { KText } from '../../kit/text/KText';
import { useKitchenTokens } from '../../kit/theme/kitchenTokens';
import { lineQtyText } from '../board/boardModel';
import { groupedOptions } from './lineOptions';
import { modifierEmphasis } from './modifierEmphasis';

/** One dish: how many, what, and what is different about it. */
export function LineRow(props: {
  line: KitchenTicketRow;
  /**
   * Makes the badge and the type smaller. The compact styles come after the normal ones in each
   * style list, since the later entry wins.
   */
  compact?: boolean;
  /** Of a package. */
  indent?: boolean;
  /** Its note stands elsewhere. */
  noteShown?: boolean;
  /** How many it was a moment ago. */
  quantityBefore?: string;
  /**
   * Placed after the words, at the right end of the row.
   */
  children?: ReactNode;
}) {
  const tokens = useKitchenTokens();
  const locale = useLocale();
  const { line, compact } = props;
  // Compared as a number, so "1" and "1.000" are both one. Any other quantity fills the badge with
  // the ink colour, so that it stands out from the outlined single ones.
  const isOne = Number(line.quantity) === 1;
  // Holds JSON in a string. A missing or empty value gives no variant, but malformed JSON would
  // throw while rendering. The empty fallback leads to no variant line at all.
  const variant = line.variant_name_localized
    ? pickLocalized(JSON.parse(line.variant_name_localized), locale, '')
    : '';
  // Shared by the variant and the options, so that both follow the compact size together.
  const small = [styles.detail, compact && styles.detailCompact, { color: tokens.ink2 }];
  return (
    <View style={[styles.row, props.indent && [styles.indent, { borderColor: tokens.addOn.bg }]]}>
      <View
        style={[
          styles.badge,
          compact && styles.badgeCompact,
          { borderColor: isOne ? tokens.line : tokens.ink },
          !isOne && { backgroundColor: tokens.ink },
        ]}
      >
        <KText style={[styles.quantity, { color: isOne ? tokens.ink : tokens.surface }]}>
          {lineQtyText(line.quantity, line.weight_unit_label)}
        </KText>
      </View>
      <View style={styles.words}>
        <KText
          style={[
            styles.name,
            compact && styles.nameCompact,
            { color: line.allergy ? tokens.allergy.text : tokens.ink },
          ]}
        >
          {line.name}
        </KText>
        {props.quantityBefore !== undefined && (
          <View style={[styles.changed, { backgroundColor: tokens.allergy.band }]}>
            <KText style={[styles.changedText, { color: tokens.allergy.bandText }]}>
              {[props.quantityBefore, line.quantity]
                .map((each) => lineQtyText(each, line.weight_unit_label))
                .join(' → ')}
            </KText>
          </View>
        )}
        {variant !== '' && <KText style={small}>{variant}</KText>}
        {groupedOptions(line).map(({ group, names }) => (
          <KText key={`${group}|${names.join()}`} style={small}>
            {group !== '' && `${group}: `}
            {names.map((name, at) => (
              <KText key={name}>
                {at > 0 && ', '}
                <Option name={name} />
              </KText>
            ))}
          </KText>
        ))}
        {!props.noteShown && line.note?.trim() && (
          <View style={styles.note}>
            <I.Pencil size={15} color={tokens.ink3} />
            <KText style={[styles.noteText, compact && styles.detailCompact, { color: tokens.ink }]}>
              {line.note.trim()}
            </KText>
          </View>
        )}
      </View>
      {props.children}
    </View>
  );
}

/** "TANPA gula": what is left out must not read like what comes on top. */
function Option({ name }: { name: string }) {
  // The plain runs need a colour of their own as well, because each run is a separate text
  // element.
  const { emphasis, ink } = useKitchenTokens();
  // "tanpa gula" comes back as the negative run "tanpa" and the plain run " gula", and is drawn as
  // "TANPA gula". Only the marked words are raised to capitals; spaces stay inside the runs, so
  // nothing has to be added between them.
  return modifierEmphasis(name).map(({ text, kind }, at) => (
    <KText
      // biome-ignore lint/suspicious/noArrayIndexKey: runs of one text never change places
      key={at}
      style={[styles.strong, { color: kind === 'plain' ? ink : emphasis[kind] }]}
    >
      {kind === 'plain' ? text : text.toUpperCase()}
    </KText>
  ));
}

/**
 * `words` takes the width that the badge leaves, and `minWidth: 0` lets it shrink so that long
 * names wrap instead of pushing the row wider.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: 11 },
  indent: { borderLeftWidth: 3, paddingLeft: 9 },
  badge: {
    minWidth: 32,
    height: 32,
    borderRadius: 9,
    borderWidth: 1.5,
    paddingHorizontal: 4,
    alignItems: 'center',
    justifyContent: 'center',
  },
  badgeCompact: { minWidth: 28, height: 28 },
  quantity: { fontSize: 18, lineHeight: 22, fontWeight: '800', fontVariant: ['tabular-nums'] },
  words: { flex: 1, minWidth: 0, paddingTop: 4 },
  name: { fontSize: 19, lineHeight: 24, fontWeight: '600' },
  nameCompact: { fontSize: 17, lineHeight: 22 },
  detail: { fontSize: 16, lineHeight: 22, fontWeight: '500' },
  detailCompact: { fontSize: 15, lineHeight: 20 },
  strong: { fontWeight: '700' },
  note: { flexDirection: 'row', gap: 7, alignItems: 'baseline', marginTop: 1 },
  noteText: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: '500', fontStyle: 'italic' },
  changed: { alignSelf: 'flex-start', borderRadius: 7, paddingHorizontal: 8, marginVertical: 2 },
  changedText: { fontSize: 16, lineHeight: 24, fontWeight: '800' },
});
