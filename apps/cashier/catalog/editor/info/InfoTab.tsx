/*
 * Builds the main tab of the item editor from parts that each read and write the one shared draft.
 * The name, the station choice and the sellable switch are handled here, and the other parts
 * decide for themselves whether they show. Two things move between the tab and its foldable end:
 * the translated names, by whether the item was renamed, and the stations, by whether there are
 * some already. The stored item is read beside the draft, to tell a new item from an existing one.
 */
import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOutlets } from '../../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { clampText } from '../../../i18n/textLimits';
import { FormPart } from '../../../kit/form/FormPart';
import { TextField } from '../../../kit/form/TextField';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { isIngredient } from '../../isIngredient';
import { detailsOpen } from '../detailsOpen';
import { changeDraft, editorVertical } from '../editorStore';
import { itemStatus } from '../itemDraft';
import { PricePart } from '../price/PricePart';
import { useDraft, useIsRenamed, useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { BookingPart, DurationRow } from './BookingPart';
import { CategoryPart } from './CategoryPart';
import { ItemDetails } from './ItemDetails';
import { PhotoPart } from './PhotoPart';
import { ReadyRow } from './ReadyRow';
import { ServicePart } from './ServicePart';
import { StationPart, useHasStations } from './StationPart';
import { TempOutRow } from './TempOutRow';
import { LANGUAGES, TranslationParts } from './TranslationParts';
import { WorkPart } from './WorkPart';

/** What an item needs to be sold, and behind one more tap all that some items have besides. */
export function InfoTab() {
  const t = useEditorText();
  const draft = useDraft();
  // Undefined for an item that is still new, which is also what puts the focus in the name field
  // on opening.
  const { item } = useOpenItem();
  // Decides where the translations of the name stand. After a rename they come right below the
  // name, and otherwise ItemDetails shows them, so the two places never show them at once.
  const isRenamed = useIsRenamed();
  // Made once and placed in one of two spots further down: in the tab itself if there are
  // stations, or else among the folded details. Outside the 'fnb' vertical it is false, which
  // React renders as nothing.
  const station = editorVertical() === 'fnb' && <StationPart />;
  const hasStations = useHasStations();
  // Where it can be set for one of them; what is new has no such page yet.
  const hasPlaces = useOutlets().length > 1 && item !== undefined && !isIngredient(item);
  // Spreads the other languages back in, because the name is replaced as a whole: without that,
  // typing the main name would drop its translations.
  const setName = (name: string) =>
    changeDraft({ name: { ...draft.name, 'id-ID': clampText(name, 'itemName') } });
  // Switching off the sellable toggle writes 'nonaktif'. Switching it on asks itemStatus what the
  // stored item would be if it were sellable, with is_sellable overridden, since an item stored as
  // not sellable would otherwise be judged by that old value. A new item passes undefined instead.
  return (
    <>
      <View style={styles.identity}>
        <PhotoPart />
        <View style={styles.name}>
          <FormPart label={t('catalogItemEditor.field.name')}>
            <TextField
              size="lg"
              value={draft.name['id-ID'] ?? ''}
              onChangeText={setName}
              placeholder={t(
                isBundle(draft) ? 'bundles.namePlaceholder' : 'catalogItemEditor.field.namePlaceholder',
              )}
              accessibilityLabel={t('catalogItemEditor.field.name')}
              autoCapitalize="words"
              autoCorrect={false}
              autoFocus={!item}
            />
          </FormPart>
          {isRenamed ? <TranslationParts of="name" /> : <NameHere />}
        </View>
      </View>
      <ServicePart />
      <PricePart />
      <DurationRow />
      <WorkPart />
      <ReadyRow />
      <CategoryPart />
      {hasStations && station}
      <TempOutRow />
      <ToggleRow
        label={t('catalogItemEditor.field.sellable')}
        desc={t(`catalogItemEditor.field.${hasPlaces ? 'sellableEverywhere' : 'sellableHint'}`)}
        value={draft.status !== 'nonaktif'}
        onChange={(on) =>
          changeDraft({ status: on ? itemStatus(item && { ...item, is_sellable: true }) : 'nonaktif' })
        }
        last
      />
      <MoreDetails>{!hasStations && station}</MoreDetails>
    </>
  );
}

/** Where the till speaks another language, it reads another name than the main one. */
function NameHere() {
  const t = useEditorText();
  const { draft, item } = useOpenItem();
  const locale = useLocale();
  const language = LANGUAGES.find(({ lang }) => lang === locale);
  // Looks at the stored item and not at the draft, so the field stays in place while its text is
  // being emptied. It also stays away if the till's language is not among LANGUAGES, as there is
  // no label for it then.
  if (!language || !item?.name_localized[locale]) return null;
  const label = t(`catalogItemEditor.field.${language.name}`);
  return (
    <FormPart label={label}>
      <TextField
        purpose="itemName"
        value={draft.name[locale] ?? ''}
        onChangeText={(name) =>
          changeDraft({ name: { ...draft.name, [locale]: clampText(name, 'itemName') } })
        }
        accessibilityLabel={label}
      />
    </FormPart>
  );
}

/**
 * Closing unmounts the parts inside, but what they wrote with changeDraft stays in the draft and
 * is there again on opening. The children come first, above booking and the other details.
 */
function MoreDetails({ children }: { children: ReactNode }) {
  const t = useT();
  const theme = useThemeOnly();
  // The function form reads detailsOpen only when this mounts. Later taps change this state alone
  // and don't write back to detailsOpen.
  const [isOpen, setOpen] = useState(() => detailsOpen.get());
  const Arrow = isOpen ? I.ChevronU : I.ChevronD;
  return (
    <>
      <Press
        expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
        style={[styles.more, { borderColor: theme.rowRule }]}
      >
        <Text style={styles.moreText}>{t('catalogItemEditor.more')}</Text>
        <Arrow color={theme.textSub} />
      </Press>
      {isOpen && children}
      {isOpen && <BookingPart />}
      {isOpen && <ItemDetails />}
    </>
  );
}

const styles = StyleSheet.create({
  identity: { flexDirection: 'row', gap: 16, marginBottom: 16 },
  name: { flex: 1 },
  more: { flexDirection: 'row', alignItems: 'center', minHeight: 56, borderTopWidth: 1 },
  moreText: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
