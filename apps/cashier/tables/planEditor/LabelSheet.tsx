/*
 * Takes a short text and hands it over trimmed, by button or by the keyboard, and never when it is
 * blank.
 */
import { TEXT_MAX } from '@meradin/domain/floorplan/plan';
import { useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { TextField } from '../../kit/form/TextField';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';

/** Asks what is to be written on the floor. */
export function LabelSheet(props: { onDone: (text: string) => void; onClose: () => void }) {
  const t = useT();
  // Kept as typed, spaces included, but cut to TEXT_MAX characters by code point, so that the cut
  // can't split a surrogate pair such as an emoji.
  const [text, setText] = useState('');
  const written = text.trim();
  // Checks for itself, since the keyboard's submit doesn't go through the button that is disabled.
  const done = () => written && props.onDone(written);
  return (
    <ButtonSheet
      title={t('planEditor.labelTitle')}
      width={460}
      onClose={props.onClose}
      label={t('planEditor.labelAdd')}
      disabled={!written}
      onPress={done}
    >
      <TextField
        size="lg"
        value={text}
        onChangeText={(typed) => setText([...typed].slice(0, TEXT_MAX).join(''))}
        onSubmitEditing={done}
        autoFocus
        autoCapitalize="words"
        placeholder={t('planEditor.labelHint')}
        accessibilityLabel={t('planEditor.labelTitle')}
      />
    </ButtonSheet>
  );
}
