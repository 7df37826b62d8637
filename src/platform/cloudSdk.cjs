/**
 * The phone app is bundled into one file, so an `import` would run this large SDK when the app starts. `require` inside
 * a function runs the SDK only when it is needed.
 */
// eslint-disable-next-line @typescript-eslint/no-require-imports
exports.loadCloudSdk = () => require('@tencentcloud/chat')
