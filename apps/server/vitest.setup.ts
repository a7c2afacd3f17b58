import { steadyTests } from './src/testing/steadyTests.ts';

steadyTests();
