import { useState } from 'react';
import { apiUrl } from '../../api/http/serverAddress';
import { translateApiError } from '../../api/http/translateApiError';
import { createTableCode, fetchQrCodes } from '../../api/tables/qrCodes';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { secureUuidV4 } from '../../platform/random';
import type { BoardActionProps } from '../actions/actions';
import { compareTableCode } from '../areas/tableCodes';
import { menuAddress } from './menuAddress';
import { type PrintedSign, usePrintSigns } from './usePrintSigns';

/** Signs for the whole room at once. Tables without a code get one. */
export function AllTableCodes({ outletId, tables, onClose }: BoardActionProps) {
  const t = useT();
  const theme = useThemeOnly();
  const printSigns = usePrintSigns();
  const [isBusy, setBusy] = useState(false);
  const [failure, setFailure] = useState('');
  const standing = tables
    .filter(({ archived_at }) => !archived_at)
    .sort((one, other) => compareTableCode(one, other));

  const print = async () => {
    setBusy(true);
    setFailure('');
    try {
      const { codes, menu_url } = await fetchQrCodes(outletId);
      const bases = [menu_url, `${apiUrl()}/m/qr`];
      if (menuAddress('', bases).isOnlyHere) {
        setFailure(t('qrTables.onlyHere'));
      } else {
        const signs: PrintedSign[] = [];
        for (const table of standing) {
          // A table has one code, however often somebody asks for it.
          const known = codes.find(({ table_id }) => table_id === table.id);
          const { token } = known ?? (await createTableCode(secureUuidV4(), table));
          signs.push({ tableCode: table.code, url: menuAddress(token, bases).url });
        }
        printSigns(signs);
        onClose();
      }
    } catch (error) {
      setFailure(translateApiError(error, t, 'qrTables.failed'));
    }
    setBusy(false);
  };

  return (
    <ModalSheet
      open
      title={t('qrTables.all')}
      width={440}
      onClose={onClose}
      footer={
        <PrimaryCta
          label={t('qrTables.printAllTpl', { n: standing.length })}
          disabled={isBusy || standing.length === 0}
          onPress={() => void print()}
          style={{ flex: 1 }}
        />
      }
    >
      <Text style={{ fontSize: 15, lineHeight: 21, color: theme.textSub }}>{t('qrTables.allAbout')}</Text>
      {failure !== '' && (
        <Text role="alert" style={{ marginTop: 12, fontSize: 15, lineHeight: 21, color: theme.tonesRose.fg }}>
          {failure}
        </Text>
      )}
    </ModalSheet>
  );
}
