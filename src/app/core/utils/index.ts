export * from './browser';
export * from './live-chat';
export * from './texts.rules';
export * from './values.rules';
