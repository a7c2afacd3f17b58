/*
 * Draws the fields for a network printer's address, port and name, and keeps no state itself. Each
 * edit goes to the form's `change` with only the field that was edited, and submitting any of the
 * three runs `connect`. The caller holds the form, so what was typed doesn't depend on this step
 * staying mounted.
 */
import { useT } from '../../i18n/I18nProvider';
import { TextField } from '../../kit/form/TextField';
import { Field, FieldGrid } from '../../kit/settings/Field';
import { Note } from '../../kit/settings/Note';
import type { useLanForm } from './useLanForm';

/** A printer of the network is typed in: nothing on it can be asked who is there. */
export function LanStep({ form }: { form: ReturnType<typeof useLanForm> }) {
  const t = useT();
  // The port is handed on as typed text, like the other two. The placeholders are only drawn and
  // never become part of `typed`. errorKey is a key to translate, and an empty one draws no note.
  const { typed, errorKey, change, connect } = form;
  return (
    <>
      <FieldGrid>
        <Field label={t('printerSettings.lan.ipLabel')}>
          <TextField
            value={typed.address}
            onChangeText={(address) => change({ address })}
            placeholder="192.168.1.50"
            accessibilityLabel={t('printerSettings.lan.ipLabel')}
            keyboardType="numbers-and-punctuation"
            onSubmitEditing={connect}
            autoFocus
          />
        </Field>
        <Field label={t('printerSettings.lan.portLabel')}>
          <TextField
            value={typed.port}
            onChangeText={(port) => change({ port })}
            placeholder="9100"
            accessibilityLabel={t('printerSettings.lan.portLabel')}
            keyboardType="number-pad"
            onSubmitEditing={connect}
          />
        </Field>
        <Field label={t('printerSettings.lan.nameLabel')} flex>
          <TextField
            value={typed.name}
            onChangeText={(name) => change({ name })}
            placeholder={t('printerSettings.lan.defaultName')}
            accessibilityLabel={t('printerSettings.lan.nameLabel')}
            onSubmitEditing={connect}
          />
        </Field>
      </FieldGrid>
      {errorKey !== '' && <Note tone="danger">{t(errorKey)}</Note>}
    </>
  );
}
