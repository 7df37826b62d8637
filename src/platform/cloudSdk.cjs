/** The phone's package is one file: only a require inside a function keeps this large client asleep until it is needed. */
// eslint-disable-next-line @typescript-eslint/no-require-imports
exports.loadCloud = () => require('@tencentcloud/chat')
