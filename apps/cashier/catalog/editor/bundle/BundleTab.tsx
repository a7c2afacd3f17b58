/*
 * Shows the contents of the open package: its price figures, or an empty state while it has no
 * slots, then a section for each slot. useBundle hands over two lists that are read side by side:
 * slots as stored, with waiting writes laid over them, and choices as they would be offered now.
 * ChoiceSheet gets no open flag here, since the foot and the sections fill a form in the editor's
 * store and the sheet appears once that form exists.
 */
import { bundleSaving } from '@meradin/domain/catalog/bundleSaving';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { fmtIDR, fmtNum } from '../../../kit/format/money';
import { I } from '../../../kit/icons/I';
import { Rupiah } from '../../../kit/text/Rupiah';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import type { BundleChoice } from '../../bundleChoices';
import { useDraft } from '../useDraft';
import { AddOptionsSheet } from './AddOptionsSheet';
import { ChoiceSection } from './ChoiceSection';
import { ChoiceSheet } from './ChoiceSheet';
import { useBundle } from './useBundle';
import { useChoiceForm } from './useChoiceForm';

/** What guests choose with a package. Each change is kept at once. */
export function BundleTab() {
  const t = useT();
  const theme = useThemeOnly();
  // The two lists are matched by index further down, so choices must keep one entry for each slot,
  // in the same order. Filtering or sorting just one of them would put a slot's heading over
  // another slot's options.
  const { slots, choices } = useBundle();
  return (
    <>
      {slots.length === 0 ? (
        <View style={styles.empty}>
          <View style={[styles.mark, { backgroundColor: theme.chip }]}>
            <I.Tag size={28} color={theme.textSub} />
          </View>
          <Text style={styles.emptyTitle}>{t('bundles.none')}</Text>
          <SubText style={styles.emptyHint}>{t('bundles.noneHint')}</SubText>
        </View>
      ) : (
        <Figures choices={choices} />
      )}
      {slots.map((slot, at) => (
        <ChoiceSection key={slot.id} slot={slot} choice={choices[at]!} />
      ))}
      <ChoiceSheet slots={slots} />
      <AddOptionsSheet slots={slots} />
    </>
  );
}

/** The price, and what guests save against ordering one by one. */
function Figures({ choices }: { choices: readonly BundleChoice[] }) {
  const t = useT();
  const theme = useThemeOnly();
  // Taken from the draft, so a price that is typed but not yet saved already counts in these
  // figures.
  const { priceMinor } = useDraft();
  // Cuts each option down to the amounts that the saving is worked out from. An option with a size
  // is priced by that size, and one without by the item itself; the upcharge stays a separate
  // amount.
  const priced = choices.map(({ minPick, options }) => ({
    minPick,
    options: options.map(({ item, size, upchargeMinor }) => ({
      basePriceMinor: (size ?? item).unit_price_minor,
      upchargeMinor,
    })),
  }));
  // The right-hand side needs a result with a saving above 0. A package that costs as much as its
  // parts, or more, shows its price alone.
  const found = bundleSaving(priced, priceMinor);
  const saves = t('bundles.saves');
  const caption = [styles.caption, { color: theme.textSub }];
  return (
    <View style={styles.figures}>
      <View>
        <Text style={caption}>{t('bundles.price')}</Text>
        <Rupiah amount={priceMinor} style={styles.figure} />
      </View>
      {found && found.saving > 0 && (
        <View style={styles.right}>
          <Text style={caption}>{t('bundles.singlesTpl', { amount: fmtNum(found.singles) })}</Text>
          <SubText accessibilityLabel={`${saves} ${fmtIDR(found.saving)}`} style={styles.saves}>
            {`${saves} `}
            <Text style={[styles.figure, { color: theme.text }]}>{fmtNum(found.saving)}</Text>
          </SubText>
        </View>
      )}
    </View>
  );
}

/**
 * Drawn by the editor apart from BundleTab, so it reaches the sheet through the shared form and
 * not through props. Calling open without a slot starts a new choice with an empty name and 1 to 1
 * picks; the arrow function keeps the press event from being taken for a slot.
 */
export function BundleFoot() {
  const t = useT();
  const theme = useThemeOnly();
  const { open } = useChoiceForm();
  return (
    <View style={[styles.foot, { borderColor: theme.rowRule }]}>
      <PrimaryCta icon={I.Plus} label={t('bundles.addSlot')} onPress={() => open()} />
    </View>
  );
}

const styles = StyleSheet.create({
  figures: { flexDirection: 'row', justifyContent: 'space-between', gap: 12, paddingTop: 4 },
  right: { alignItems: 'flex-end' },
  caption: { fontSize: 13.5, lineHeight: 18, fontWeight: '500' },
  figure: { fontSize: 30, lineHeight: 40, fontWeight: '800' },
  saves: { fontSize: 15, lineHeight: 40, fontWeight: '500' },
  empty: { alignItems: 'center', gap: 8, paddingVertical: 48, paddingHorizontal: 24 },
  mark: { width: 64, height: 64, borderRadius: 32, alignItems: 'center', justifyContent: 'center' },
  emptyTitle: { marginTop: 8, fontSize: 17, lineHeight: 22, fontWeight: '700', textAlign: 'center' },
  emptyHint: { maxWidth: 320, fontSize: 15, lineHeight: 21, textAlign: 'center' },
  foot: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 16, borderTopWidth: 1 },
});
