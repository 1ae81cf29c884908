export { ProductForm as default } from '@/finance/products/ProductForm'
