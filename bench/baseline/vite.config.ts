/*
 * Runs Vite with the uni-app plugin, unwrapping its default export if it arrives nested.
 */
import uniPlugin from '@dcloudio/vite-plugin-uni'

const uni = (uniPlugin as unknown as { default?: typeof uniPlugin }).default ?? uniPlugin

export default { plugins: [uni()] }
