import { type HostInstance, TextInput } from 'react-native';

export const focusedField = (): HostInstance | null => TextInput.State.currentlyFocusedInput();
