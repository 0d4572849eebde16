// Keeps Node's own fetch in the tests: they speak to a real school over HTTP.
process.env.EXPO_PUBLIC_USE_RN_FETCH = '1';
require('@expo/env').load(__dirname, { silent: true });
const preset = require('jest-expo/android/jest-preset');

module.exports = {
  preset: 'jest-expo/android',
  testEnvironment: '<rootDir>/test/environment.js',
  setupFilesAfterEnv: ['<rootDir>/test/setup.ts'],
  // Waits end as soon as they can; this is for slow machines.
  testTimeout: 30_000,
  testMatch: ['<rootDir>/{app,school,test,portrait}/**/*.test.{ts,tsx}'],
  modulePathIgnorePatterns: ['<rootDir>/dist'],
  transformIgnorePatterns: preset.transformIgnorePatterns.map((pattern) =>
    pattern.replace(
      '(?!(',
      '(?!(react-redux|qr|htmlparser2|domhandler|domutils|entities|dom-serializer|domelementtype|',
    ),
  ),
  moduleNameMapper: {
    ...preset.moduleNameMapper,
    '^@react-native-async-storage/async-storage$': '@react-native-async-storage/async-storage/jest/async-storage-mock',
    '^(react-native-webview|expo-secure-store|expo-image|expo-media-library|expo-network)$':
      '<rootDir>/test/native.tsx',
    '^expo-(audio|video)$': '<rootDir>/test/players.ts',
  },
};
