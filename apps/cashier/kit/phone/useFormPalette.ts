import { type PhoneTheme, phonePalette } from '../theme/phonePalettes';
import { usePhoneTheme } from '../theme/phoneTheme';
import { useThemeOnly } from '../theme/useTheme';
import { useIsPhone } from './useIsPhone';

/** The phone's tokens for forms that tablets show, too: there they stay light in every scheme. */
export function useFormPalette(): PhoneTheme {
  const phone = usePhoneTheme();
  // What stands around the form may still read the scheme while it draws.
  useThemeOnly();
  return useIsPhone() ? phone : phonePalette('solid-light');
}
