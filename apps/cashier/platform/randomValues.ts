// Not `getRandomBytes`: that one falls back to a guessable source while the program is being developed.
export { getRandomValues } from 'expo-crypto';
