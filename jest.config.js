// Keeps Node's own fetch in the tests: they speak to a real school over HTTP.
process.env.EXPO_PUBLIC_USE_RN_FETCH = '1';
require('@expo/env').load(__dirname, { silent: true });
const preset = require('jest-expo/android/jest-preset');

const SOURCES = '\\.[jt]sx?$';
const [transformer, { caller }] = preset.transform[SOURCES];

/** What needs neither a phone nor a school, and so is tested in a moment. */
const plain = ['app/assets', 'app/domain', 'app/i18n', 'app/state', 'portrait', 'school'];
const tests = (folders) => folders.map((folder) => `<rootDir>/${folder}/**/*.test.{ts,tsx}`);

const shared = {
  rootDir: __dirname,
  // Otherwise the second try of a test would count the calls of the first.
  clearMocks: true,
  moduleNameMapper: preset.moduleNameMapper,
  modulePathIgnorePatterns: ['<rootDir>/dist'],
  transformIgnorePatterns: preset.transformIgnorePatterns.map((pattern) =>
    pattern.replace(
      '(?!(',
      '(?!(react-redux|qr|htmlparser2|domhandler|domutils|entities|dom-serializer|domelementtype|',
    ),
  ),
};

module.exports = {
  // Waits end as soon as they can; this is for slow machines.
  testTimeout: 30_000,
  projects: [
    {
      ...shared,
      displayName: 'plain',
      testEnvironment: '<rootDir>/test/plain.js',
      transform: preset.transform,
      testMatch: tests(plain),
    },
    {
      ...shared,
      preset: 'jest-expo/android',
      // With the React Compiler, as in the built app: what it caches may be stale.
      transform: { [SOURCES]: [transformer, { caller: { ...caller, supportsReactCompiler: true } }] },
      testEnvironment: '<rootDir>/test/environment.js',
      setupFilesAfterEnv: ['<rootDir>/test/setup.ts'],
      testMatch: tests(['app', 'test']),
      testPathIgnorePatterns: plain.map((folder) => `<rootDir>/${folder}/`),
      moduleNameMapper: {
        ...shared.moduleNameMapper,
        '^@react-native-async-storage/async-storage$':
          '@react-native-async-storage/async-storage/jest/async-storage-mock',
        '^(react-native-webview|expo-secure-store|expo-image|expo-media-library|expo-network)$':
          '<rootDir>/test/native.tsx',
        '^expo-(audio|video)$': '<rootDir>/test/players.ts',
      },
    },
  ],
};
