/*
 * Asks whether to save, discard or stay, and leaves each answer to the caller. While a save runs,
 * the sheet is busy, its label says so and a tap on discard does nothing, so changes aren't thrown
 * away halfway through being saved.
 */
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../controls/GhostButton';
import { ButtonSheet } from '../modal/ButtonSheet';
import { Text } from '../text/Text';

/** Somebody is about to leave a page with changes that are not saved. */
export function UnsavedSectionSheet(props: {
  section: string;
  saving: boolean;
  /**
   * Closing the sheet without a choice counts as this.
   */
  onStay: () => void;
  onDiscard: () => void;
  onSave: () => void;
}) {
  const t = useT();
  return (
    <ButtonSheet
      busy={props.saving}
      onClose={props.onStay}
      title={t('settings.unsaved.titleTpl', { section: props.section })}
      width={440}
      beside={
        <GhostButton onPress={() => !props.saving && props.onDiscard()} style={{ flex: 1 }}>
          {t('settings.unsaved.discard')}
        </GhostButton>
      }
      label={t(props.saving ? 'settings.save.saving' : 'settings.unsaved.save')}
      onPress={props.onSave}
    >
      <Text style={{ fontSize: 15, lineHeight: 22 }}>{t('settings.unsaved.body')}</Text>
    </ButtonSheet>
  );
}
