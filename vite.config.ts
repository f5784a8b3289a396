import react from '@vitejs/plugin-react'
import icons from 'unplugin-icons/vite'
import { defineConfig } from 'vite'
import { VitePWA } from 'vite-plugin-pwa'
import { publicKey } from './backend/Keys.ts'
import { bundledPackages } from './scripts/bundledPackages.ts'

export default defineConfig({
  plugins: [
    react({ compiler: true }),
    icons({ compiler: 'jsx', jsx: 'react' }),
    bundledPackages(),
    VitePWA({
      registerType: 'prompt',
      // The app registers it itself, since it chooses the moment of an update.
      injectRegister: null,
      manifest: {
        id: '/',
        name: 'تافيلو Tavelo',
        short_name: 'تافيلو',
        description: 'منازل للإيجار والبيع والتبادل في الجزائر',
        lang: 'ar',
        dir: 'rtl',
        display: 'standalone',
        orientation: 'portrait',
        theme_color: '#0288D1',
        background_color: '#F5F5F5',
        categories: ['lifestyle', 'travel'],
        icons: [
          { src: '/icon.svg', sizes: 'any', type: 'image/svg+xml' },
          { src: '/icon-192.png', sizes: '192x192', type: 'image/png' },
          { src: '/icon-512.png', sizes: '512x512', type: 'image/png' },
          { src: '/icon-maskable-512.png', sizes: '512x512', type: 'image/png', purpose: 'maskable' },
        ],
      },
      workbox: {
        globPatterns: ['**/*.{html,js,css,svg,png,webp,woff2}', 'packages.json'],
        navigateFallbackDenylist: [/^\/(auth|rest|storage|functions|realtime)\//],
      },
    }),
  ],
  define: { 'import.meta.env.EMBEDDED_BACKEND_KEY': JSON.stringify(publicKey) },
  build: { target: 'es2023' },
})
