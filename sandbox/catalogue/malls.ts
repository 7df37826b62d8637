export type Mall = 'main' | 'cultural' | 'modern' | 'ancient'
