import { useState } from 'react';
import { takeOverStorage } from '../api/storage/fastStorage';
import { allowNextUnload } from '../api/storage/saveGuard';
import { useT } from '../i18n/I18nProvider';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { I } from '../kit/icons/I';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

/** Only one tab may work: each would undo what the other has saved. */
export function OtherTabOverlay() {
  const t = useT();
  const theme = useThemeOnly();
  const [busy, setBusy] = useState(false);
  return (
    <ModalSheet
      open
      title={t('otherTab.title')}
      icon={I.Layers}
      iconTone="gold"
      footer={
        <PrimaryCta
          label={t('otherTab.useHere')}
          busy={busy}
          onPress={() => {
            setBusy(true);
            allowNextUnload();
            void takeOverStorage();
          }}
          style={fill}
        />
      }
    >
      <Text style={[body, { color: theme.textSub }]}>{t('otherTab.body')}</Text>
    </ModalSheet>
  );
}

const fill = { flex: 1 } as const;
const body = { fontSize: 15, lineHeight: 22 } as const;
