import { TEXT_MAX } from '@meradin/domain/floorplan/plan';
import { useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { TextField } from '../../kit/form/TextField';
import { ModalSheet } from '../../kit/modal/ModalSheet';

/** Asks what is to be written on the floor. */
export function LabelSheet(props: { onDone: (text: string) => void; onClose: () => void }) {
  const t = useT();
  const [text, setText] = useState('');
  const written = text.trim();
  const done = () => written && props.onDone(written);
  return (
    <ModalSheet
      open
      title={t('planEditor.labelTitle')}
      width={460}
      onClose={props.onClose}
      footer={
        <PrimaryCta label={t('planEditor.labelAdd')} disabled={!written} onPress={done} style={{ flex: 1 }} />
      }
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
    </ModalSheet>
  );
}
