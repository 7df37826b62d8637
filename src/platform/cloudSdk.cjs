/**
 * The phone app is bundled into one file. Only `require` inside a function delays running this large SDK until it is
 * needed.
 */
// eslint-disable-next-line @typescript-eslint/no-require-imports
exports.loadCloud = () => require('@tencentcloud/chat')
