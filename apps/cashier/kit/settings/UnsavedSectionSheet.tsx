import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../controls/GhostButton';
import { PrimaryCta } from '../controls/PrimaryCta';
import { ModalSheet } from '../modal/ModalSheet';
import { Text } from '../text/Text';

/** Somebody is about to leave a page with changes that are not saved. */
export function UnsavedSectionSheet(props: {
  section: string;
  saving: boolean;
  onStay: () => void;
  onDiscard: () => void;
  onSave: () => void;
}) {
  const t = useT();
  return (
    <ModalSheet
      open
      onClose={props.saving ? undefined : props.onStay}
      title={t('settings.unsaved.titleTpl', { section: props.section })}
      width={440}
      footer={
        <>
          <GhostButton onPress={() => !props.saving && props.onDiscard()} style={{ flex: 1 }}>
            {t('settings.unsaved.discard')}
          </GhostButton>
          <PrimaryCta
            label={t(props.saving ? 'settings.save.saving' : 'settings.unsaved.save')}
            busy={props.saving}
            onPress={props.onSave}
            style={{ flex: 1 }}
          />
        </>
      }
    >
      <Text style={{ fontSize: 15, lineHeight: 22 }}>{t('settings.unsaved.body')}</Text>
    </ModalSheet>
  );
}
