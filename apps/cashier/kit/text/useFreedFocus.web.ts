import type { Ref } from 'react';
import type { TextInput } from 'react-native';

/** Browsers do this themselves. Here it would tell a form that closes of a field that was left. */
export const useFreedFocus = (given?: Ref<TextInput>, _isFirst?: boolean) => given;
