// A process doesn't inherit what lets its parent read TypeScript.
import { register } from 'tsx/esm/api';

register();
await import('./asideReader.ts');
